import * as v from 'valibot';
import { asJson, createStoredStore, stored } from '#/core/stored';

const schema = v.object({ haptics: v.boolean() });

export type SettingsRecord = v.InferOutput<typeof schema>;

const settings = createStoredStore(stored('halvorex.settings', asJson(schema, { haptics: true })));

export const getSettings = settings.get;
export const useSettings = settings.use;
export const hapticsEnabled = () => settings.get().haptics;
export const setHaptics = (haptics: boolean) => void settings.patch({ haptics });
