import type { ReactNode } from 'react';
import { type ScrollViewProps, View, type ViewProps } from 'react-native';
import { ScrollView } from 'react-native-gesture-handler';

// Browsers bring a focused input into view and make room for their keyboard by themselves.

export const KeyboardProvider = ({ children }: { children: ReactNode }) => children;

export const KeyboardAvoidingView = ({ behavior: _, ...props }: ViewProps & { behavior?: 'padding' }) => (
  <View {...props} />
);

export const GHAwareScrollView = ScrollView;

export const KeyboardAwareScrollView = ({ bottomOffset: _, ...props }: ScrollViewProps & { bottomOffset?: number }) => (
  <ScrollView {...props} />
);
