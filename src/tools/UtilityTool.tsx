import type { StackScreenProps } from '@react-navigation/stack';
import type { ComponentType } from 'react';
import { useSession } from '#/account/session';
import type { StackParams } from '#/core/navigation';
import { type TextKey, t } from '#/i18n/t';
import { ComingSoonCard } from '#/ui/ComingSoonCard';
import { IconChrono } from '#/ui/icons';
import { lazyScreen } from '#/ui/lazyScreen';
import { ToolScaffold } from '#/ui/ToolScaffold';
import { BatteryTool } from './BatteryTool';
import { CompassTool } from './CompassTool';
import { EnergyTool } from './EnergyTool';
import { HandSignals } from './HandSignals';
import { HopUpAdvanced } from './HopupAdvanced';
import { PhoneticAlphabet } from './PhoneticAlphabet';
import { RangeTool } from './RangeTool';
import { RauTable, Regulation } from './RulesetScreens';
import type { ToolKey } from './toolKeys';

interface Tool {
  Screen: ComponentType;
  title: TextKey;
  /** False for a tool that scrolls by itself. */
  scroll?: boolean;
}

const TOOL_REGISTRY: Record<ToolKey, Tool> = {
  hopup: {
    Screen: lazyScreen(async () => (await import('./HopupLab')).HopUpTool),
    title: 'tools.hop_card_title',
  },
  'hopup-adv': { Screen: HopUpAdvanced, title: 'tools.hop_advanced' },
  energy: { Screen: EnergyTool, title: 'tools.energy_title' },
  range: { Screen: RangeTool, title: 'tools.range_title' },
  battery: { Screen: BatteryTool, title: 'tools.battery_title' },
  compass: { Screen: CompassTool, title: 'tools.compass_title', scroll: false },
  chrono: { Screen: () => <ComingSoonCard icon={IconChrono} />, title: 'tools.chrono_title' },
  rau: { Screen: RauTable, title: 'tools.rau_table_title' },
  rules: { Screen: Regulation, title: 'tools.rules_title', scroll: false },
  phonetic: { Screen: PhoneticAlphabet, title: 'tools.phon_title' },
  signals: { Screen: HandSignals, title: 'signals.title', scroll: false },
};

export function UtilityTool({ route }: StackScreenProps<StackParams, 'UtilityTool'>) {
  const { lang } = useSession();
  const tool = route.params?.tool;
  const { Screen, title, scroll } = TOOL_REGISTRY[Object.hasOwn(TOOL_REGISTRY, tool) ? (tool as ToolKey) : 'energy'];
  return (
    <ToolScaffold title={t(lang, title)} scroll={scroll}>
      <Screen />
    </ToolScaffold>
  );
}
