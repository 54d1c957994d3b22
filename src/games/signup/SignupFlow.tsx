import type { StackScreenProps } from '@react-navigation/stack';
import { useCallback, useState } from 'react';
import { Text, View } from 'react-native';
import { loadConfig, signupWaiver } from '#/account/serverConfig';
import type { StackParams } from '#/core/navigation/routes';
import { type Game, rentalLeft } from '#/games/games';
import { useLang } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { Button } from '#/ui/controls/Button';
import { CheckRow } from '#/ui/controls/CheckRow';
import { Segmented } from '#/ui/controls/choices';
import { DoubleTapGuard } from '#/ui/controls/DoubleTapGuard';
import { LoadFailed } from '#/ui/display/LoadFailed';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { useReloadable } from '#/ui/hooks/useReloadable';
import { Page } from '#/ui/page/Page';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { PackagePicker } from './PackagePicker';
import type { Loadout } from './requests';
import { type Step, useSignup } from './useSignup';

const LOADOUTS = ['byop', 'rental'] as const;

export function SignupFlow({ route: { params } }: StackScreenProps<StackParams, 'SignupFlow'>) {
  const lang = useLang();
  const game = params?.game as Game | undefined;
  return (
    <Page title={t(lang, 'signup.title')}>
      {!game ? (
        <LoadFailed text={t(lang, 'games.load_failed')} />
      ) : params.reserve ? (
        <Steps game={game} waiver={signupWaiver(lang)} firstStep="packages" />
      ) : (
        <NewSignup game={game} />
      )}
    </Page>
  );
}

/** Only a configuration that has arrived can say that there is no waiver to accept. */
function NewSignup({ game }: { game: Game }) {
  const lang = useLang();
  const load = useCallback(async () => ((await loadConfig()) ? signupWaiver(lang) : null), [lang]);
  const { data: waiver, loading, reload } = useReloadable(load, null);

  if (typeof waiver === 'string') return <Steps game={game} waiver={waiver} firstStep={waiver ? 'legal' : 'gear'} />;
  if (loading) return <OpsLoader size={32} label={t(lang, 'common.loading')} style={s.loader} />;
  return <LoadFailed text={t(lang, 'signup.failed')} onRetry={reload} />;
}

function Steps({ game, waiver, firstStep }: { game: Game; waiver: string; firstStep: Step }) {
  const lang = useLang();
  const flow = useSignup(game.public_id, firstStep);
  const [accepted, setAccepted] = useState(false);
  const rentalSlots = game.rental.allowed ? rentalLeft(game.rental) : 0;
  const { step } = flow;

  return (
    <DoubleTapGuard layout={step}>
      <View style={s.chips}>
        {waiver ? <StepChip step="legal" current={step} /> : null}
        <StepChip step="gear" current={step} />
        {rentalSlots > 0 && <StepChip step="packages" current={step} />}
      </View>
      <Text numberOfLines={1} style={s.game}>
        {game.title}
      </Text>
      {step === 'legal' && (
        <View style={s.step}>
          <Heading text={t(lang, 'signup.legal_title')} />
          <Text style={s.intro}>{t(lang, 'signup.legal_intro')}</Text>
          <Text style={s.waiver}>{waiver}</Text>
          <CheckRow checked={accepted} onToggle={setAccepted} label={t(lang, 'signup.legal_accept')} />
          <Button
            label={t(lang, 'signup.next')}
            disabled={!accepted}
            style={s.next}
            onPress={() => flow.setStep('gear')}
          />
        </View>
      )}
      {step === 'gear' && (
        <GearStep
          rentalSlots={rentalSlots}
          busy={flow.busy}
          onConfirm={(loadout) => flow.signUp(loadout, accepted || !waiver)}
        />
      )}
      {step === 'packages' && (
        <View style={s.step}>
          <Heading text={t(lang, 'signup.pkg_title')} />
          <Packages flow={flow} currency={game.pricing.currency} />
        </View>
      )}
    </DoubleTapGuard>
  );
}

function StepChip({ step, current }: { step: Step; current: Step }) {
  const lang = useLang();
  const isCurrent = step === current;
  return (
    <View style={[s.chip, isCurrent && s.currentChip]}>
      <FitText style={[s.chipLabel, isCurrent && s.currentLabel]}>{t(lang, `signup.step_${step}`)}</FitText>
    </View>
  );
}

function Heading({ text }: { text: string }) {
  return (
    <Text accessibilityRole="header" style={s.heading}>
      {text}
    </Text>
  );
}

interface GearProps {
  rentalSlots: number;
  busy: boolean;
  onConfirm: (loadout: Loadout) => void;
}

function GearStep({ rentalSlots, busy, onConfirm }: GearProps) {
  const lang = useLang();
  const [loadout, setLoadout] = useState<Loadout>('byop');
  const renting = loadout === 'rental';
  return (
    <View style={s.step}>
      <Heading text={t(lang, 'signup.gear_title')} />
      <View>
        {rentalSlots > 0 && (
          <Segmented
            options={LOADOUTS.map((value) => ({ value, label: t(lang, `games.loadout_${value}`) }))}
            value={loadout}
            onChange={(value) => setLoadout(value as Loadout)}
          />
        )}
        <Text style={s.intro}>{t(lang, `signup.gear_${loadout}_hint`)}</Text>
      </View>
      {renting && <Text style={s.slots}>{fill(t(lang, 'games.rental_left'), { n: rentalSlots })}</Text>}
      <Button
        label={t(lang, renting ? 'signup.next' : 'signup.confirm')}
        busy={busy}
        style={s.next}
        onPress={() => onConfirm(loadout)}
      />
    </View>
  );
}

function Packages({ flow, currency }: { flow: ReturnType<typeof useSignup>; currency: string | null }) {
  const lang = useLang();
  const { packages, choice, busy, close } = flow;
  if (!packages) return <OpsLoader size={32} label={t(lang, 'common.loading')} style={s.loader} />;
  if (packages.length === 0) {
    return (
      <>
        <Text style={s.intro}>{t(lang, 'signup.pkg_none')}</Text>
        <Button label={t(lang, 'common.done')} style={s.next} onPress={close} />
      </>
    );
  }
  return (
    <>
      <Text style={s.intro}>{t(lang, 'signup.pkg_intro')}</Text>
      <PackagePicker packages={packages} currency={currency} value={choice} onChange={flow.setChoice} lang={lang} />
      <Button
        label={t(lang, 'signup.confirm_rental')}
        disabled={choice.packageId === null}
        busy={busy}
        style={s.next}
        onPress={flow.reserve}
      />
      <Button label={t(lang, 'common.done')} variant="neutral" disabled={busy} onPress={close} />
    </>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    loader: { alignSelf: 'center', marginTop: 60 },
    chips: { flexDirection: 'row', gap: 8 },
    chip: {
      flex: 1,
      paddingVertical: 7,
      paddingHorizontal: 3,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.xs,
    },
    chipLabel: { textAlign: 'center', ...textStyle.caption, letterSpacing: 1.5, color: color.dim },
    currentLabel: { color: color.green },
    currentChip: { backgroundColor: alpha(color.green, 0.1), borderColor: color.green },
    game: { marginTop: 16, marginBottom: 6, ...textStyle.data, letterSpacing: 1, color: color.dim },
    step: { gap: 12 },
    heading: { ...textStyle.headline, fontWeight: '700', color: color.fg },
    intro: { ...textStyle.paragraph, lineHeight: 20, color: color.dim },
    waiver: {
      marginBottom: 6,
      padding: 14,
      ...textStyle.note,
      lineHeight: 20,
      color: color.fg,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    slots: { ...textStyle.data, color: color.amber },
    next: { marginTop: 10 },
  };
});
