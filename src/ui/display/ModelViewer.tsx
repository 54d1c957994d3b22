import { useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { logError } from '#/core/diagnostics/log';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { WebPage } from '#/platform/view/webPage';
import type { WebPageFailure } from '#/platform/view/webPageProps';
import { modelPageUrl } from './modelPage';
import { OpsLoader } from './OpsLoader';

interface Props {
  url: string;
  /** Lets the user turn and zoom the model. */
  interactive?: boolean;
  autoRotate?: boolean;
  style?: StyleProp<ViewStyle>;
}

const FAILURE_TYPES: Record<WebPageFailure, string> = {
  load: 'modelviewer.webview',
  http: 'modelviewer.http',
  process: 'modelviewer.renderprocess',
};

/** A model of the server. Give a viewer of its own (`key`) to each model, so that each has its loader. */
export function ModelViewer({ url, interactive = false, autoRotate = true, style }: Props) {
  const lang = useLang();
  const [loading, setLoading] = useState(true);
  /** The address whose page did not come. In its place the system draws a white error page of its own. */
  const [unreachable, setUnreachable] = useState<string | null>(null);
  const page = modelPageUrl(url, { interactive, autoRotate });

  const receive = (answer: string) => {
    const failed = answer.startsWith('ERR ');
    if (failed) logError('modelviewer.web', answer.slice(4));
    if (failed || answer === 'LOAD ok') setLoading(false);
  };
  const fail = (failure: WebPageFailure, details: unknown) => {
    logError(FAILURE_TYPES[failure], details);
    if (failure === 'process') return;
    setLoading(false);
    setUnreachable(page);
  };

  if (!page || page === unreachable) return <View style={[s.box, style]} />;
  return (
    <View style={[s.box, style]}>
      <WebPage
        label={t(lang, 'equipment.model_view_3d')}
        url={page}
        onMessage={receive}
        onFailure={fail}
        style={[StyleSheet.absoluteFill, s.black]}
      />
      {loading && (
        <View style={[StyleSheet.absoluteFill, s.black, s.cover]}>
          <OpsLoader size={36} label={t(lang, 'common.loading')} />
        </View>
      )}
    </View>
  );
}

const s = StyleSheet.create({
  box: { overflow: 'hidden', backgroundColor: '#000000' },
  black: { backgroundColor: '#000000' },
  cover: { alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
});
