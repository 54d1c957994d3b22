import type { ReactNode } from 'react';

// The package's types for browsers forget that `Defs` and others have children.
declare module 'react-native-svg/lib/typescript/web/types' {
  interface BaseProps {
    children?: ReactNode;
  }
}
