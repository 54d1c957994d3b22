import { StyleSheet, View } from 'react-native';
import { createStore } from '#/core/store';
import { WebPage } from '#/platform/view/webPage';
import type { WebPageProps } from '#/platform/view/webPageProps';

/** The page that is wanted now. Another key means a fresh one. */
export const hostedPage = createStore<{ key: number; props: WebPageProps } | null>(null);

/** Stands in the app for good, and is empty unless a photo is being read or just was. */
export function VisionHost() {
  const page = hostedPage.use();
  if (!page) return null;
  return (
    <View style={s.hidden} aria-hidden>
      <WebPage key={page.key} {...page.props} />
    </View>
  );
}

const s = StyleSheet.create({
  // Android may put off loading a view that has no size.
  hidden: { position: 'absolute', width: 1, height: 1, opacity: 0, overflow: 'hidden', pointerEvents: 'none' },
});
