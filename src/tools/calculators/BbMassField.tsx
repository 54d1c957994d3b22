import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Chips } from '#/ui/controls/choices';
import { NumField } from '#/ui/fields/NumField';
import { BB_OPTIONS } from './speedControls';

interface Props {
  value: string;
  onChange: (text: string) => void;
}

/** Any BB mass, with the common ones a tap away. */
export function BbMassField({ value, onChange }: Props) {
  const lang = useLang();
  return (
    <>
      <NumField label={t(lang, 'tools.bb_mass')} unit={t(lang, 'tools.grams')} value={value} onChange={onChange} />
      <Chips options={BB_OPTIONS} value={value} onChange={onChange} />
    </>
  );
}
