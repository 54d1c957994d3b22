import { ApiError } from '#/core/api';
import { type TextKey, t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { tokens } from '#/ui/theme';

/** What the server gave as its reason, or the text for when it didn't answer. */
export function failureText(lang: string, failure: unknown, unreachable: TextKey): string {
  const refused = failure instanceof ApiError && failure.status >= 400 && failure.status < 500;
  return refused ? failure.message : t(lang, unreachable);
}

interface Props {
  label: string;
  busy: boolean;
  disabled?: boolean;
  onPress: () => void;
}

export function BusyButton({ label, busy, disabled = false, onPress }: Props) {
  return (
    <Button
      label={busy ? '' : label}
      disabled={busy || disabled}
      left={busy && <OpsLoader size={22} label={label} color={tokens.color.onGreen} />}
      onPress={onPress}
    />
  );
}
