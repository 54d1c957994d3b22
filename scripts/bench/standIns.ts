/** In place of the log and the replica list, which need a device. */
const nothing = () => {};

export const log = { action: nothing, debug: nothing, info: nothing, warn: nothing };
export const logError = nothing;
export const logAs = () => nothing;

export const marcadoraById = () => null;
export const useEquipment = () => ({ list: [] });
