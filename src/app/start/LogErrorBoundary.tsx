import { Component, type ErrorInfo, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { log, logError } from '#/core/diagnostics/log';
import { t } from '#/i18n/t';

interface Props {
  children: ReactNode;
}

/** Stands outside the session and the theme, so its screen is English and has colours of its own. */
export class LogErrorBoundary extends Component<Props, { crashed: boolean }> {
  override state = { crashed: false };

  static getDerivedStateFromError() {
    return { crashed: true };
  }

  override componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    logError('react.render', error, { componentStack });
    void log.flush();
  }

  override render() {
    if (!this.state.crashed) return this.props.children;
    return (
      <View style={styles.root} accessibilityRole="alert">
        <Text style={styles.title}>{t('en', 'common.crash_title')}</Text>
        <Text style={styles.hint}>{t('en', 'common.crash_hint')}</Text>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  root: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 24, backgroundColor: '#0a130c' },
  title: { color: '#e8f4ec', fontSize: 20, fontWeight: '700' },
  hint: { marginTop: 10, color: '#6b8a5e', fontSize: 14 },
});
