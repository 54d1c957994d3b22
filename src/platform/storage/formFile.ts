import { File } from 'expo-file-system';
import type { AppendFile } from './contract';

export const appendFile: AppendFile = async (form, field, { uri, name, mimeType }) => {
  // Expo's fetch refuses the `{ uri }` parts that React Native's own took. It takes any part that can give its bytes.
  form.append(field, { name, type: mimeType, bytes: () => new File(uri).bytes() } as unknown as Blob);
};
