/** The loaded facility, or null on a device that lacks it. */
export function optionalRequire<Facility>(loader: () => Facility): Facility | null {
  try {
    return loader();
  } catch {
    return null;
  }
}
