/** The page that draws a model. The server that holds the model serves it too. */
export function modelPageUrl(
  model: string,
  { interactive, autoRotate }: { interactive: boolean; autoRotate: boolean },
) {
  const origin = /^https?:\/\/[^/]+/.exec(model)?.[0] ?? '';
  return `${origin}/3d-viewer?m=${encodeURIComponent(model)}${interactive ? '&i=1' : ''}${autoRotate ? '&r=1' : ''}`;
}
