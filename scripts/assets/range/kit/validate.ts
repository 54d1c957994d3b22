/*
 * Runs finished glTF bytes through the validator and gathers what it finds into a single
 * exception.
 */
import validator from 'gltf-validator';

const WARNING = 1;

/** Throws on any error or warning of the validator. */
export async function validate(bytes: Uint8Array): Promise<void> {
  const { issues } = await validator.validateBytes(bytes);
  // Lower numbers are graver: 0 is an error, 1 a warning.
  const faults = issues.messages.filter(({ severity }) => severity <= WARNING);
  if (!faults.length) return;
  const lines = faults.slice(0, 5).map(({ code, message, pointer }) => `${code} at ${pointer}: ${message}`);
  throw new Error(`Not valid glTF:\n${lines.join('\n')}`);
}
