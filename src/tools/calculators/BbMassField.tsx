import { useSession } from '#/account/session';
import { t } from '#/i18n/t';
import { Chips, NumField } from '#/ui/fields/NumField';
import { BB_OPTIONS } from './speedControls';

interface Props {
  value: string;
  onChange: (text: string) => void;
}

/** Any BB mass, with the common ones a tap away. */
export function BbMassField({ value, onChange }: Props) {
  const { lang } = useSession();
  return (
    <>
      <NumField label={t(lang, 'tools.bb_mass')} unit={t(lang, 'tools.grams')} value={value} onChange={onChange} />
      <Chips options={BB_OPTIONS} value={value} onChange={onChange} />
    </>
  );
}
