/** For the `useNativeDriver` of animations: whether there is one. */
export const nativeDriver = true;
