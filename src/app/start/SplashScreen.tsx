import { Image, StyleSheet, Text, View } from 'react-native';
import { shownVersion } from '#/core/version';
import { textStyle } from '#/ui/textStyle';
import { darkColors } from '#/ui/theme';
import logo from '../../../assets/brand/logo.png';

/** Always dark: it also shows before anything knows the theme. */
export function SplashScreen() {
  return (
    <View style={styles.root}>
      <Image source={logo} style={styles.logo} accessibilityLabel="Halvorex" />
      <Text style={styles.version}>{shownVersion}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  root: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: darkColors.bg },
  logo: { width: 220, height: 220 },
  version: { marginTop: 12, color: darkColors.dim, ...textStyle.detail, letterSpacing: 4 },
});
