import type { AppendFile } from './contracts';

export const appendFile: AppendFile = async (form, field, { uri, name, mimeType }) => {
  // React Native reads the file itself when the form is sent.
  form.append(field, { uri, name, type: mimeType } as unknown as Blob);
};
