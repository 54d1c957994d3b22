import * as v from 'valibot';
import { isRecord, parseJson } from '#/core/json';
import { type Form, stored } from '#/core/stored';

const calSchema = v.object({
  fps: v.number(),
  /** Percent. */
  hop: v.number(),
  /** Grams. */
  bb: v.number(),
  zeroM: v.number(),
  weapon: v.string(),
  showTraj: v.boolean(),
  shotLevel: v.boolean(),
  hideWeapon: v.boolean(),
  devPanel: v.boolean(),
  shooterMuzzleM: v.number(),
});

const windSchema = v.object({
  enabled: v.boolean(),
  source: v.picklist(['manual', 'real']),
  /** The compass bearing toward which the shooter fires. */
  shotDirDeg: v.number(),
  windFromDeg: v.number(),
  speedMps: v.number(),
});

export type CalPrefs = v.InferOutput<typeof calSchema>;
export type WindPrefs = v.InferOutput<typeof windSchema>;

/** A field that makes no sense is left out and doesn't cost the others. */
const fieldByField = <Prefs>(fields: Record<keyof Prefs, v.GenericSchema>): Form<Partial<Prefs>> => ({
  parse(text) {
    const found = parseJson(text);
    if (!isRecord(found)) return {};
    const sound = Object.entries<v.GenericSchema>(fields).filter(([name, schema]) => v.is(schema, found[name]));
    return Object.fromEntries(sound.map(([name]) => [name, found[name]])) as Partial<Prefs>;
  },
  format: (prefs) => JSON.stringify(prefs),
});

const cal = stored('halvorex.sim.cal', fieldByField<CalPrefs>(calSchema.entries));
const wind = stored('halvorex.sim.wind', fieldByField<WindPrefs>(windSchema.entries));

export const loadCalPrefs = cal.read;
export const saveCalPrefs = (prefs: Partial<CalPrefs>) => cal.write(prefs);
export const loadWindPrefs = wind.read;
export const saveWindPrefs = (prefs: Partial<WindPrefs>) => wind.write(prefs);
