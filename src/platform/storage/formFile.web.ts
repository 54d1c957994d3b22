import type { AppendFile } from './contract';

export const appendFile: AppendFile = async (form, field, { uri, name, mimeType }) => {
  const file = await (await fetch(uri)).blob();
  form.append(field, new File([file], name, { type: mimeType }));
};
