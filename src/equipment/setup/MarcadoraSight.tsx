import type { StackScreenProps } from '@react-navigation/stack';
import { useState } from 'react';
import { Text, View } from 'react-native';
import type { StackParams } from '#/core/navigation/routes';
import { openStage } from '#/core/navigation/stage';
import { setZeroingIntent } from '#/core/navigation/zeroingIntent';
import { shotOf } from '#/equipment/registry/reading';
import { type Marcadora, setSight } from '#/equipment/registry/repository';
import {
  isZeroStale,
  removeZero,
  SIGHT_DISTANCES,
  type SightSpec,
  type SightZero,
  zeroAt,
} from '#/equipment/registry/sightZeros';
import { refresh, useEquipment } from '#/equipment/registry/store';
import { useLang } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { fmt } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { CancelButton, Confirm } from '#/ui/controls/Confirm';
import { Segmented } from '#/ui/controls/choices';
import { Press } from '#/ui/controls/Press';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { fieldStyle } from '#/ui/fields/fieldStyle';
import { useTexts } from '#/ui/fields/form';
import { NumField } from '#/ui/fields/NumField';
import { useWriting } from '#/ui/hooks/useWriting';
import { ToolScaffold } from '#/ui/page/ToolScaffold';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { changesScale, DEFAULT_CLICK, readScope, scopeTexts, withScope } from './scope';

export function MarcadoraSight({ route }: StackScreenProps<StackParams, 'MarcadoraSight'>) {
  const lang = useLang();
  const { list } = useEquipment();
  const replica = list.find(({ id }) => id === route.params.id);
  const calibrate = (distM: number) => {
    setZeroingIntent(route.params.id, distM);
    openStage('sim');
  };
  return (
    <ToolScaffold title={t(lang, 'equipment.sight_title')}>
      {replica?.kind === 'primary' && <SightSection key={replica.id} replica={replica} onCalibrate={calibrate} />}
    </ToolScaffold>
  );
}

interface Props {
  replica: Marcadora;
  onCalibrate: (distM: number) => void;
}

function SightSection({ replica, onCalibrate }: Props) {
  const lang = useLang();
  const [editing, setEditing] = useState(false);
  const { sight, status } = replica;
  const edit = status === 'active' ? () => setEditing(true) : null;
  return (
    <>
      <SectionHeader label={t(lang, 'equipment.sight_section')} style={s.first} />
      {editing ? (
        <ScopeForm replica={replica} onClose={() => setEditing(false)} />
      ) : sight ? (
        <Scope replica={replica} sight={sight} onEdit={edit} onCalibrate={onCalibrate} />
      ) : (
        <>
          <Text style={s.note}>{t(lang, 'equipment.sight_none')}</Text>
          {edit && <Button variant="outline" label={t(lang, 'equipment.sight_declare')} onPress={edit} />}
        </>
      )}
    </>
  );
}

const UNITS = { moa: 'MOA', mrad: 'MRAD' };

function ScopeForm({ replica: { id, sight, setup }, onClose }: { replica: Marcadora; onClose: () => void }) {
  const lang = useLang();
  const { texts, field } = useTexts(() => scopeTexts(sight, setup));
  const [busy, write] = useWriting('equipment.sight.save');
  const scope = readScope(texts);
  const save = async () => {
    await setSight(id, (stored) => withScope(stored, scope));
    onClose();
    await refresh();
  };
  return (
    <>
      <NumField label={t(lang, 'equipment.sight_height')} unit="cm" placeholder="3.0" {...field('height')} />
      <Text style={fieldStyle.label}>{t(lang, 'equipment.sight_scale')}</Text>
      <Segmented
        options={[
          { value: 'moa', label: UNITS.moa },
          { value: 'mrad', label: UNITS.mrad },
        ]}
        {...field('unit')}
      />
      <NumField
        label={t(lang, 'equipment.sight_click')}
        unit={UNITS[scope.unit]}
        placeholder={DEFAULT_CLICK[scope.unit]}
        {...field('click')}
      />
      {changesScale(sight, scope) && <Text style={s.warning}>{t(lang, 'equipment.sight_scale_reset')}</Text>}
      <View style={s.answers}>
        <CancelButton onPress={onClose} />
        <Button
          style={s.fill}
          label={t(lang, 'equipment.sight_save')}
          disabled={busy || !(scope.heightCm > 0 && scope.clickValue > 0)}
          onPress={() => write(save)}
        />
      </View>
    </>
  );
}

interface ScopeProps extends Props {
  sight: SightSpec;
  /** Null when nothing here may change. */
  onEdit: (() => void) | null;
}

function Scope({ replica: { id, setup }, sight, onEdit, onCalibrate }: ScopeProps) {
  const lang = useLang();
  const [removing, setRemoving] = useState(false);
  const [clearing, setClearing] = useState<number | null>(null);
  const { heightCm, unit, clickValue, zeros } = sight;
  const change = async (next: Parameters<typeof setSight>[1], close: () => void) => {
    await setSight(id, next);
    close();
    await refresh();
  };
  const isStale = (zero: SightZero) => isZeroStale(zero, { ...shotOf(setup), hopPct: setup.hopPct, heightCm });
  return (
    <>
      <View style={[s.card, s.scope]}>
        <Text style={s.scopeText}>
          {`${fmt(heightCm, 1)} cm   ·   ${Number.isFinite(clickValue) ? clickValue : '—'} ${UNITS[unit] ?? UNITS.moa}`}
        </Text>
        {onEdit && (
          <View style={s.actions}>
            <Button size="sm" variant="outline" label={t(lang, 'equipment.sight_edit')} onPress={onEdit} />
            <Button
              size="sm"
              variant="danger"
              label={t(lang, 'equipment.sight_remove')}
              onPress={() => setRemoving(true)}
            />
          </View>
        )}
        {removing && (
          <Confirm
            question={t(lang, 'equipment.sight_remove_confirm')}
            label={t(lang, 'equipment.sight_remove')}
            logType="equipment.sight.remove"
            onConfirm={() => change(null, () => setRemoving(false))}
            onCancel={() => setRemoving(false)}
          />
        )}
      </View>

      <Text style={fieldStyle.label}>{t(lang, 'equipment.sight_zeros')}</Text>
      {SIGHT_DISTANCES.map((distM) => {
        const zero = zeroAt(sight, distM);
        return (
          <View key={distM} style={s.card}>
            <View style={s.row}>
              <Zero distM={distM} zero={zero} stale={!!zero && isStale(zero)} />
              {onEdit && (
                <View style={s.zeroActions}>
                  {zero && (
                    <Press reach={10} accessibilityRole="button" onPress={() => setClearing(distM)}>
                      <Text style={s.clear}>{t(lang, 'equipment.sight_zero_clear')}</Text>
                    </Press>
                  )}
                  <Button
                    size="sm"
                    style={s.calibrate}
                    variant={zero ? 'outline' : 'primary'}
                    label={t(lang, zero ? 'equipment.sight_recalibrate' : 'equipment.sight_calibrate')}
                    onPress={() => onCalibrate(distM)}
                  />
                </View>
              )}
            </View>
            {clearing === distM && (
              <Confirm
                question={fill(t(lang, 'equipment.sight_zero_clear_confirm'), { m: distM })}
                label={t(lang, 'equipment.sight_zero_clear')}
                logType="equipment.sight.zero_clear"
                onConfirm={() =>
                  change(
                    (stored) => stored && removeZero(stored, distM),
                    () => setClearing(null),
                  )
                }
                onCancel={() => setClearing(null)}
              />
            )}
          </View>
        );
      })}
      <Text style={[s.note, s.last]}>{t(lang, 'equipment.sight_note')}</Text>
      {zeros.some(isStale) && <Text style={s.warning}>{t(lang, 'equipment.sight_stale_note')}</Text>}
    </>
  );
}

const signed = (clicks: number) => (clicks > 0 ? `+${clicks}` : String(clicks));

function Zero({ distM, zero, stale }: { distM: number; zero: SightZero | null; stale: boolean }) {
  const lang = useLang();
  return (
    <View style={s.zero}>
      <View style={s.zeroHead}>
        <Text style={s.distance}>{distM} m</Text>
        {!zero && <Text style={s.tag}>{t(lang, 'equipment.sight_zero_empty')}</Text>}
        {stale && <Text style={[s.tag, s.stale]}>{t(lang, 'equipment.sight_zero_stale')}</Text>}
      </View>
      {zero && (
        <Text style={s.clicks}>
          {t(lang, 'equipment.sight_elev')} {signed(zero.elevClicks)} · {t(lang, 'equipment.sight_wind')}{' '}
          {signed(zero.windageClicks)} {t(lang, 'equipment.sight_clicks_short')}
        </Text>
      )}
    </View>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  const text = { marginBottom: 14, ...textStyle.note, lineHeight: 19 };
  return {
    first: { marginTop: 4 },
    fill: { flex: 1, minWidth: 0 },
    note: { ...text, color: color.dim },
    last: { marginTop: 6 },
    warning: { ...text, color: color.amber },

    card: {
      gap: 12,
      marginBottom: 8,
      padding: 12,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    scope: { marginBottom: 18 },
    scopeText: { fontFamily: font.mono, fontSize: 15, color: color.fg },
    actions: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: 10 },

    // Long labels send the buttons to a line of their own.
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'flex-end', gap: 14 },
    zero: { flexGrow: 1, flexBasis: 130 },
    zeroActions: { flexDirection: 'row', alignItems: 'center', gap: 14 },
    zeroHead: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 10 },
    distance: { ...textStyle.heading, color: color.fg },
    tag: { ...textStyle.label, color: color.dim },
    stale: { letterSpacing: 1, color: color.amber },
    clicks: { marginTop: 4, ...textStyle.label, lineHeight: 16, color: color.green },
    clear: { ...textStyle.detail, color: color.dim },
    calibrate: { minWidth: 84, paddingVertical: 8 },

    answers: { flexDirection: 'row', gap: 10 },
  };
});
