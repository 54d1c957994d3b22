import { FlatList, type FlatListProps, RefreshControl, Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useOneAtATime } from '#/ui/hooks/useWriting';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { listTuning } from './listTuning';
import { ServerNotice } from './ServerNotice';

interface Props<Item>
  extends Pick<FlatListProps<Item>, 'data' | 'renderItem' | 'onEndReached' | 'onEndReachedThreshold'> {
  emptyText: string;
  failed: boolean;
  refresh: () => Promise<void>;
}

const keyOf = ({ id }: { id: string | number }) => String(id);

/** The device's copy of a list of the server. A pull brings it up to date. */
export function MirrorList<Item extends { id: string | number }>({ emptyText, failed, refresh, ...list }: Props<Item>) {
  const { bottom } = useSafeAreaInsets();
  const [pulling, pull] = useOneAtATime();
  const { green, panel } = tokens.color;
  return (
    <>
      {failed && <ServerNotice onRetry={refresh} />}
      <FlatList
        {...listTuning}
        {...list}
        keyExtractor={keyOf}
        contentContainerStyle={[s.content, { paddingBottom: bottom + 24 }]}
        ListEmptyComponent={<Text style={s.empty}>{emptyText}</Text>}
        refreshControl={
          <RefreshControl
            refreshing={pulling}
            onRefresh={() => pull(refresh)}
            colors={[green]}
            progressBackgroundColor={panel}
          />
        }
      />
    </>
  );
}

const s = themed(() => ({
  content: { padding: 16, gap: 8 },
  empty: { marginTop: 24, textAlign: 'center', ...textStyle.paragraph, color: tokens.color.dim },
}));
