/** The page that draws a model. The server that holds the model serves it too. Null for what is not on the web. */
export function modelPageUrl(
  model: string,
  { interactive, autoRotate }: { interactive: boolean; autoRotate: boolean },
) {
  const origin = /^https?:\/\/[^/]+/.exec(model)?.[0];
  if (!origin) return null;
  return `${origin}/3d-viewer?m=${encodeURIComponent(model)}${interactive ? '&i=1' : ''}${autoRotate ? '&r=1' : ''}`;
}
