import { type Operator, operatorName } from '#/grouptrack/tracks/operators';
import type { Lang } from '#/i18n/languages';
import { t } from '#/i18n/t';

export const operatorLabel = (lang: Lang, operator: Operator) =>
  operator.isSelf ? `${operatorName(operator)} · ${t(lang, 'grouptrack.you')}` : operatorName(operator);
