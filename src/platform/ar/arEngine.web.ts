/*
 * In the browser threeEngine is the engine, without any choice.
 */
import { threeEngine } from './threeEngine';

export const arEngine = threeEngine;
