import type { StackScreenProps } from '@react-navigation/stack';
import type { ComponentType } from 'react';
import type { StackParams } from '#/core/navigation/routes';
import { useLang } from '#/i18n/current';
import { type TextKey, t } from '#/i18n/t';
import { BatteryTool } from '#/tools/calculators/BatteryTool';
import { EnergyTool } from '#/tools/calculators/EnergyTool';
import { RangeTool } from '#/tools/calculators/RangeTool';
import { HandSignals } from '#/tools/cards/HandSignals';
import { PhoneticAlphabet } from '#/tools/cards/PhoneticAlphabet';
import { CompassTool } from '#/tools/compass/CompassTool';
import { HopUpAdvanced } from '#/tools/hopup/HopupAdvanced';
import { RauTable, Regulation } from '#/tools/rules/RulesetScreens';
import type { ToolKey } from '#/tools/toolKeys';
import { lazyScreen } from '#/ui/page/lazyScreen';
import { ToolScaffold } from '#/ui/page/ToolScaffold';

interface Tool {
  Screen: ComponentType;
  title: TextKey;
  /** False for a tool that scrolls by itself. */
  scroll?: boolean;
}

const TOOL_REGISTRY: Record<ToolKey, Tool> = {
  hopup: {
    Screen: lazyScreen(async () => (await import('#/tools/hopup/HopupLab')).HopUpTool),
    title: 'tools.hop_card_title',
  },
  'hopup-adv': { Screen: HopUpAdvanced, title: 'tools.hop_advanced' },
  energy: { Screen: EnergyTool, title: 'tools.energy_title' },
  range: { Screen: RangeTool, title: 'tools.range_title' },
  battery: { Screen: BatteryTool, title: 'tools.battery_title' },
  compass: { Screen: CompassTool, title: 'tools.compass_title', scroll: false },
  chrono: {
    Screen: lazyScreen(async () => (await import('#/chrono/ChronoTool')).ChronoTool),
    title: 'tools.chrono_title',
  },
  rau: { Screen: RauTable, title: 'tools.rau_table_title' },
  rules: { Screen: Regulation, title: 'tools.rules_title', scroll: false },
  phonetic: { Screen: PhoneticAlphabet, title: 'tools.phon_title' },
  signals: { Screen: HandSignals, title: 'signals.title', scroll: false },
};

export function UtilityTool({ route }: StackScreenProps<StackParams, 'UtilityTool'>) {
  const lang = useLang();
  const tool = route.params?.tool;
  const { Screen, title, scroll } = TOOL_REGISTRY[Object.hasOwn(TOOL_REGISTRY, tool) ? (tool as ToolKey) : 'energy'];
  return (
    <ToolScaffold title={t(lang, title)} scroll={scroll}>
      <Screen />
    </ToolScaffold>
  );
}
