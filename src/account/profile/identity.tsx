import { type ReactNode, useState } from 'react';
import { Image, Text, View } from 'react-native';
import { removeAvatar, uploadAvatar } from '#/account/accountApi';
import { useSession } from '#/account/session';
import type { User } from '#/account/user';
import { t } from '#/i18n/t';
import { images } from '#/platform/media/images';
import { showAlert } from '#/platform/view/alert';
import { Press } from '#/ui/controls/Press';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { IconCamera } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

/** Edge of every avatar picture, in pixels. */
export const AVATAR_PX = 90;

export function initialsOf(user: Pick<User, 'callsign' | 'name'> | null): string {
  const name = user?.callsign || user?.name || '';
  return name
    .replace(/[^a-z0-9]/gi, '')
    .slice(0, 2)
    .toUpperCase();
}

/** The address of the finished picture, or null without one, whatever the reason. */
export async function pickAvatar(source: 'camera' | 'library'): Promise<string | null> {
  const options = { source, square: true, maxWidth: AVATAR_PX, format: 'webp', quality: 0.9 } as const;
  const picked = await images.pick(options).catch(() => null);
  return picked && picked !== 'denied' ? picked.uri : null;
}

interface FaceProps {
  uri: string | null;
  size: number;
  initials?: string;
  textScale: number;
  /** Shown without picture and initials. */
  children?: ReactNode;
}

function Face({ uri, size, initials, textScale, children }: FaceProps) {
  return (
    <View style={[s.face, { width: size, height: size, borderRadius: size / 2 }]}>
      {uri ? (
        <Image source={{ uri }} resizeMode="cover" style={s.picture} />
      ) : initials ? (
        <Text style={[s.initials, { fontSize: Math.round(textScale * size) }]}>{initials}</Text>
      ) : (
        children
      )}
    </View>
  );
}

export function AvatarRing({ uri, initials, size = 64 }: { uri: string | null; initials: string; size?: number }) {
  return <Face uri={uri} initials={initials} size={size} textScale={0.34} />;
}

interface AvatarPickerProps {
  value: string | null;
  /** Gets the address of a picture on this device, or null to remove the present one. */
  onChange: (uri: string | null) => void;
  lang: string;
  label?: string;
  size?: number;
  busy?: boolean;
  hideLabel?: boolean;
  initials?: string;
}

export function AvatarPicker(props: AvatarPickerProps) {
  const { value, onChange, lang, size = 96, busy = false, hideLabel = false, initials } = props;
  const label = props.label ?? t(lang, value ? 'auth.avatar_change' : 'auth.avatar_add');
  const badge = Math.max(22, Math.round(0.28 * size));

  const pick = async (source: 'camera' | 'library') => {
    const uri = await pickAvatar(source);
    if (uri) onChange(uri);
  };
  const choose = () =>
    showAlert(t(lang, 'auth.avatar_title'), undefined, [
      { text: t(lang, 'auth.avatar_camera'), onPress: () => void pick('camera') },
      { text: t(lang, 'auth.avatar_library'), onPress: () => void pick('library') },
      ...(value
        ? [{ text: t(lang, 'auth.avatar_remove'), style: 'destructive' as const, onPress: () => onChange(null) }]
        : []),
      { text: t(lang, 'common.cancel'), style: 'cancel' },
    ]);

  return (
    <View style={s.picker}>
      <Press reach={6} accessibilityRole="button" accessibilityLabel={label} disabled={busy} onPress={choose}>
        <Face uri={value} initials={initials} size={size} textScale={0.32}>
          <IconCamera color={tokens.color.dim} size={Math.round(0.32 * size)} />
        </Face>
        {busy ? (
          <View style={[s.veil, { borderRadius: size / 2 }]}>
            <OpsLoader size={22} label={t(lang, 'common.loading')} />
          </View>
        ) : (
          <View style={[s.badge, { width: badge, height: badge, borderRadius: badge / 2 }]}>
            <IconCamera color={tokens.color.onGreen} size={Math.round(0.55 * badge)} />
          </View>
        )}
      </Press>
      {!hideLabel && <Text style={s.pickerLabel}>{label}</Text>}
    </View>
  );
}

/** What an `AvatarPicker` needs to change the signed-in user's picture on the server. */
export function useAvatarChange(onFailure: (error: unknown) => void) {
  const { user, applyUser } = useSession();
  const [pending, setPending] = useState<{ uri: string | null } | null>(null);
  return {
    value: pending?.uri ?? user?.avatar ?? null,
    busy: pending !== null,
    async onChange(uri: string | null) {
      setPending({ uri });
      try {
        applyUser(await (uri ? uploadAvatar(uri) : removeAvatar()));
      } catch (error) {
        onFailure(error);
      }
      setPending(null);
    },
  };
}

interface SummaryProps {
  user: User;
  lang: string;
  avatar: ReactNode;
  onPress?: () => void;
  compact?: boolean;
}

export function IdentitySummary({ user, lang, avatar, onPress, compact = false }: SummaryProps) {
  const { name, callsign, team, role, membership } = user;
  const row = (
    <>
      {avatar}
      <View style={s.lines}>
        <Text numberOfLines={1} style={[s.name, compact && s.nameCompact]}>
          {name}
        </Text>
        <Text numberOfLines={1} style={[s.sub, compact && s.subCompact]}>
          {callsign || '—'} · {team?.name ?? t(lang, 'common.no_team')}
        </Text>
        <View style={[s.badges, compact && s.badgesCompact]}>
          <Text numberOfLines={1} style={[s.tag, s.role, compact && s.tagCompact]}>
            {t(lang, `profile.role_${role}`).toUpperCase()}
          </Text>
          {membership !== 'member' && (
            <Text numberOfLines={1} style={[s.tag, s.membership, compact && s.tagCompact]}>
              {t(lang, `profile.membership_${membership}`).toUpperCase()}
            </Text>
          )}
        </View>
      </View>
    </>
  );
  const style = [s.summary, compact && s.summaryCompact];
  if (!onPress) return <View style={style}>{row}</View>;
  return (
    <Press reach={4} accessibilityRole="button" style={style} onPress={onPress}>
      {row}
    </Press>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    face: {
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.border,
    },
    picture: { width: '100%', height: '100%' },
    initials: { fontFamily: font.display, color: color.green },

    picker: { alignItems: 'center' },
    veil: {
      position: 'absolute',
      top: 0,
      right: 0,
      bottom: 0,
      left: 0,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: '#00000073',
    },
    badge: {
      position: 'absolute',
      right: 0,
      bottom: 0,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: color.green,
    },
    pickerLabel: { marginTop: 9, ...textStyle.caption, letterSpacing: 2, color: color.dim },

    summary: { flexDirection: 'row', alignItems: 'center', gap: 14 },
    summaryCompact: { gap: 10 },
    lines: { flex: 1, minWidth: 0 },
    name: { ...textStyle.subtitle, color: color.fg },
    nameCompact: { fontSize: 15 },
    sub: { marginTop: 3, ...textStyle.detail, color: color.dim },
    subCompact: { marginTop: 1, fontSize: 10 },
    badges: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 6, rowGap: 3, marginTop: 8 },
    badgesCompact: { marginTop: 4 },
    tag: {
      flexShrink: 1,
      paddingHorizontal: 7,
      paddingVertical: 2,
      borderWidth: 1,
      borderRadius: radius.xs,
      overflow: 'hidden',
      ...textStyle.micro,
      fontWeight: '700',
      letterSpacing: 1,
    },
    tagCompact: { paddingHorizontal: 4, letterSpacing: 0.5 },
    role: { color: color.onGreen, backgroundColor: color.green, borderColor: color.green },
    membership: { color: color.amber, borderColor: color.amber },
  };
});
