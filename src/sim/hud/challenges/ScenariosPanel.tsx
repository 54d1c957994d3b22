/*
 * Lists scenario packs, installed or on offer, as cards that install, update, remove and unfold
 * into playable levels. The installed store and a catalog fetched on mount are merged by
 * packEntries, so installed packs show without waiting for the network. The panel holds the id of
 * the unfolded card, while each card keeps its own install progress and failure through
 * useInstall.
 */
import { useEffect, useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { logError } from '#/core/diagnostics/log';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { bestOf, type ChallengePrefs } from '#/sim/challenges/bestResults';
import { levelsOfPack } from '#/sim/challenges/levels/packLevels';
import type { ChallengeDef } from '#/sim/challenges/levels/records';
import { fetchPackCatalog, hasUpdate, type PackCatalogEntry } from '#/sim/packs/catalog';
import { installPack, uninstallPack } from '#/sim/packs/install';
import { installedStore } from '#/sim/packs/installed';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { Btn } from './Btn';
import { Chip, entry } from './entry';
import { type PackEntry, packDetail, packEntries } from './packEntries';
import { Bar, CatIcon } from './pieces';
import { ScenarioRow } from './rows';

interface Props {
  prefs: ChallengePrefs;
  onPlay: (def: ChallengeDef) => void;
}

export function ScenariosPanel({ prefs, onPlay }: Props) {
  const lang = useLang();
  const installed = installedStore.use();
  // Null means the fetch is still running. A failure becomes an empty list with failed set, which
  // ends the loader and lets the message tell offline from an empty catalog.
  const [catalog, setCatalog] = useState<{ packs: PackCatalogEntry[]; failed?: boolean } | null>(null);
  // Holding a single id means that unfolding one card folds the card that was open before.
  const [unfoldedId, setUnfoldedId] = useState<string | null>(null);
  useEffect(() => {
    fetchPackCatalog().then(
      (packs) => setCatalog({ packs }),
      () => setCatalog({ packs: [], failed: true }),
    );
  }, []);

  const packs = packEntries(installed, catalog?.packs ?? []);
  // The loader and the messages need an empty merged list. With one pack installed, the cards are
  // drawn whatever the fetch does.
  if (packs.length === 0) {
    if (!catalog) return <OpsLoader size={34} label={t(lang, 'common.loading')} style={s.alone} />;
    return <Text style={[s.alone, s.message]}>{t(lang, catalog.failed ? 'sim.scen_offline' : 'sim.scen_empty')}</Text>;
  }
  // onRemoved uses the updater form because removal ends later, when another card may be unfolded.
  // It clears the id if it is still this pack's and otherwise leaves it alone.
  return packs.map((pack) => (
    <PackCard
      key={pack.id}
      pack={pack}
      prefs={prefs}
      unfolded={pack.id === unfoldedId}
      onToggle={() => setUnfoldedId(pack.id === unfoldedId ? null : pack.id)}
      onRemoved={() => setUnfoldedId((id) => (id === pack.id ? null : id))}
      onPlay={onPlay}
    />
  ));
}

/**
 * A null progress means that no install is running, and a number is the share done, from 0 at the
 * start. The same path serves the first download and an update.
 */
function useInstall(id: string) {
  const [progress, setProgress] = useState<number | null>(null);
  const [failed, setFailed] = useState(false);
  async function doInstall(): Promise<void> {
    setFailed(false);
    // Set before the await, so the card switches to its bar at once and drops the buttons that
    // could start a second install.
    setProgress(0);
    try {
      await installPack(id, setProgress);
    } catch (error) {
      // The rejection ends here, so the button that starts doInstall has no promise to handle. The
      // card learns of it through failed.
      logError('sim.packs.install', error);
      setFailed(true);
    }
    // Reached after success and failure alike. Without it the card would stay in its installing
    // state, with its row disabled and its buttons gone.
    setProgress(null);
  }
  return { progress, failed, doInstall };
}

interface CardProps extends Props {
  pack: PackEntry;
  unfolded: boolean;
  onToggle: () => void;
  onRemoved: () => void;
}

function PackCard({ pack, prefs, unfolded, onToggle, onRemoved, onPlay }: CardProps) {
  const lang = useLang();
  const { progress, failed, doInstall } = useInstall(pack.id);
  // onRemoved runs on success alone. A rejected removal is logged and leaves the card unfolded or
  // folded as it was.
  const doUninstall = () => uninstallPack(pack.id).then(onRemoved, (error) => logError('sim.packs.remove', error));
  const { green, amber, danger } = tokens.color;
  const { installed, offered } = pack;
  const installing = progress !== null;
  // offered is undefined until the catalog arrives, and stays so for a pack the catalog does not
  // list. Neither counts as outdated.
  const outdated = offered !== undefined && hasUpdate(offered);
  // The levels are looked up for an unfolded card alone, so folded packs cost no lookup.
  const levels = installed && unfolded ? levelsOfPack(installed) : [];

  // The order sets the priority: progress, then the update badge, then the chevron. A progress of
  // 0.456 reads 46%. An outdated pack shows the badge in place of the chevron, yet its row can
  // still be unfolded.
  function status() {
    if (installing) return <Chip amber text={`${Math.round(100 * progress)}%`} />;
    if (outdated) return <Chip amber text={t(lang, 'sim.scen_update_badge')} />;
    return installed && <Text style={[entry.chevron, unfolded && s.turned]}>›</Text>;
  }

  return (
    <View style={[entry.card, s.card]}>
      <Pressable
        accessibilityRole="button"
        aria-expanded={unfolded}
        disabled={!installed || installing}
        style={entry.row}
        onPress={onToggle}
      >
        <View style={entry.iconBox}>
          <CatIcon cat="scenarios" color={green} size={22} />
        </View>
        <View style={entry.middle}>
          <Text numberOfLines={1} style={entry.name}>
            {pack.name}
          </Text>
          <Text numberOfLines={1} style={entry.detail}>
            {packDetail(lang, pack)}
          </Text>
        </View>
        {status()}
      </Pressable>
      {installing && <Bar pct={progress} color={amber} />}
      {failed && <Text style={s.error}>{t(lang, 'sim.scen_error')}</Text>}
      {!installing && (
        <View style={entry.row}>
          {!installed && <Btn primary accent={green} label={t(lang, 'sim.scen_download')} onPress={doInstall} />}
          {outdated && <Btn accent={amber} label={t(lang, 'sim.scen_update')} onPress={doInstall} />}
          {installed && <Btn muted accent={danger} label={t(lang, 'sim.scen_uninstall')} onPress={doUninstall} />}
        </View>
      )}
      {levels.map((def, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a pack may use an id twice
        <ScenarioRow key={index} def={def} index={index} stars={bestOf(prefs, def.id).bestStars} onPlay={onPlay} />
      ))}
    </View>
  );
}

const s = themed(() => ({
  alone: { alignSelf: 'center', marginTop: 48 },
  message: { ...textStyle.paragraph, textAlign: 'center', color: tokens.color.dim },
  card: { gap: 10, padding: 12 },
  turned: { transform: [{ rotate: '90deg' }] },
  error: { ...textStyle.detail, color: tokens.color.danger },
}));
