import { useEffect, useState } from 'react';
import { Image, type ImageProps, type ImageStyle, type StyleProp, View } from 'react-native';
import { log } from '#/core/diagnostics/log';
import { documents } from '#/platform/storage/files';

interface Props {
  path: string;
  label: string;
  resizeMode?: ImageProps['resizeMode'];
  style: StyleProp<ImageStyle>;
}

/** A picture that a replica keeps. */
export function MediaImage({ path, label, resizeMode = 'cover', style }: Props) {
  const [shown, setShown] = useState<{ path: string; url: string } | null>(null);
  useEffect(() => {
    let closed = false;
    documents.url(path).then(
      (url) => {
        if (!closed) setShown({ path, url });
      },
      (error) => log.warn('equipment.media', error),
    );
    return () => {
      closed = true;
    };
  }, [path]);
  if (shown?.path !== path) return <View style={style as StyleProp<object>} />;
  return <Image accessibilityLabel={label} source={{ uri: shown.url }} resizeMode={resizeMode} style={style} />;
}
