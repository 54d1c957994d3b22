/*
 * Keeps a registry of named sounds and plays them through a driver. Registering only records a
 * spec; players or effect ids are made at a preload or at first use. Pooled sounds go through the
 * driver's effect path if it has one, and otherwise take turns on a few players, while loops and
 * streams hold one player each. All players count against one budget, and a sound that finds it
 * spent goes without rather than taking another's. Disposing frees the resources but keeps the
 * registrations.
 */
import { quietly } from '#/core/quietly';
import { type AudioDriver, type AudioVoice, createAudioDriver, type SfxDriver, type SoundSource } from './driver';

export interface SoundSpec {
  name: string;
  group: string;
  /** "pooled": a short effect that may overlap itself. "stream": one voice that its caller drives. */
  kind: 'pooled' | 'loop' | 'stream';
  src: SoundSource;
  /** The shortest gap between two plays of a pooled sound. */
  coalesceMs?: number;
  volume?: number;
  /** The size of the pool. Like the two below, it counts only where effects need players. */
  voices?: number;
  /** A play is cut and rewound after this time, so that the next one starts without a seek. */
  parkMs?: number;
  /** The length of the silent first play that makes a new voice quick. */
  warmMs?: number;
}

export interface SoundEntry {
  spec: SoundSpec;
  voices: AudioVoice[];
  /** The voice that the next play takes. */
  idx: number;
  /** The time of the last accepted play. */
  last: number;
  /**
   * For players this is set by the first one made, so a pool that the budget cut short is not
   * filled up later.
   */
  loaded: boolean;
  loading: boolean;
  soundId?: number;
  /** Tells a load that ends whether the entry was disposed meanwhile. */
  disposals: number;
}

type TraceLogger = (event: string, data: Record<string, unknown>) => void;

interface BusOptions {
  maxVoices?: number | null;
  debug?: boolean | null;
  logger?: TraceLogger | null;
}

const MAX_VOICES = 48;
const PARK_MS = 900;
const WARM_MS = 400;
/** A voice no further in than this counts as standing at its start. */
const AT_START_S = 0.02;

/**
 * Each call makes a new array, so entries do not share their voices. `disposals` is left out
 * because it has to outlive the reset. With -Infinity as the last play, the first one is never too
 * early.
 */
const unloaded = () => ({ voices: [], idx: 0, last: -Infinity, loaded: false, loading: false, soundId: undefined });

/**
 * Spares the seek for a voice that was already rewound by its parking.
 */
function playFromStart(voice: AudioVoice): void {
  if (voice.currentTime() > AT_START_S) voice.restart();
  else voice.play();
}

/** Owns every player of the app's effects and limits their number. None of its operations throws. */
export class AudioBus {
  readonly entries = new Map<string, SoundEntry>();
  maxVoices = MAX_VOICES;
  debug = false;
  drops = 0;
  private log: TraceLogger = () => {};

  constructor(
    private readonly driver: AudioDriver,
    options: BusOptions = {},
  ) {
    this.configure(options);
  }

  configure({ maxVoices, debug, logger }: BusOptions): void {
    // Null or undefined keeps the present value, while 0 and false are taken over. A lower limit
    // releases nothing, since it is checked only when a voice is added.
    this.maxVoices = maxVoices ?? this.maxVoices;
    this.debug = debug ?? this.debug;
    this.log = logger ?? this.log;
  }

  setDebug(on: boolean): void {
    this.debug = on;
    this.trace('debug', { on });
  }

  trace(event: string, data: Record<string, unknown>): void {
    if (this.debug) quietly(() => this.log(event, data));
  }

  setMode(): void {
    quietly(() => this.driver.setMode());
  }

  /** The first registration of a name wins. */
  register(spec: SoundSpec): void {
    const { name, group, kind } = spec;
    // The existing entry may hold voices, and replacing it would lose track of them.
    if (this.entries.has(name)) {
      this.trace('register.dup', { name });
      return;
    }
    this.entries.set(name, { spec, disposals: 0, ...unloaded() });
    this.trace('register', { name, group, kind });
  }

  registerMany(specs: readonly SoundSpec[]): void {
    for (const spec of specs) this.register(spec);
  }

  aliveVoices(): number {
    return this.entriesOf().reduce((sum, { voices }) => sum + voices.length, 0);
  }

  isSfx(entry: SoundEntry): boolean {
    return entry.spec.kind === 'pooled' && !!this.driver.sfx;
  }

  ensureLoaded(entry: SoundEntry): void {
    // The loading mark keeps plays that arrive during a load from starting another one.
    if (entry.loaded || entry.loading || !this.driver.available()) return;
    if (this.driver.sfx && this.isSfx(entry)) void this.loadEffect(entry, this.driver.sfx);
    else this.loadVoices(entry);
  }

  preload(group?: string): void {
    for (const entry of this.entriesOf(group)) this.ensureLoaded(entry);
    this.trace('preload', { group: group ?? '*', alive: this.aliveVoices() });
  }

  /**
   * A delayed play goes through firePooled when its time comes, so availability, loading and
   * coalescing are judged at the moment it sounds. A name that is unknown or not pooled is only
   * traced.
   */
  play(name: string, { delayMs = 0, volume }: { delayMs?: number; volume?: number } = {}): void {
    const entry = this.entries.get(name);
    if (!entry) this.trace('play.unknown', { name });
    else if (entry.spec.kind !== 'pooled') this.trace('play.wrongKind', { name, kind: entry.spec.kind });
    else if (delayMs > 0) this.driver.schedule(() => this.firePooled(entry, volume), delayMs);
    else this.firePooled(entry, volume);
  }

  firePooled(entry: SoundEntry, volume = entry.spec.volume ?? 1): void {
    if (!this.driver.available()) return;
    // Players are there when this returns, but an effect loads asynchronously, so the play that
    // starts its load is not heard.
    this.ensureLoaded(entry);
    const { name, coalesceMs = 0 } = entry.spec;
    const now = this.driver.now();
    const sinceMs = now - entry.last;
    // With a gap of 50, a play 30 ms after the last accepted one is dropped and one after exactly
    // 50 passes. A dropped play does not move `last`, so a steady stream of plays can't silence
    // the sound.
    if (coalesceMs > 0 && sinceMs < coalesceMs) {
      this.drops += 1;
      this.trace('coalesce.drop', { name, sinceMs });
      return;
    }
    quietly(
      () => (this.isSfx(entry) ? this.fireEffect(entry, volume, now) : this.fireVoice(entry, volume, now)),
      (error) => this.trace('play.err', { name, err: String(error) }),
    );
  }

  /** Without `restart` a stopped loop goes on where it stood. */
  startLoop(name: string, { volume, restart }: { volume?: number; restart?: boolean } = {}): void {
    const entry = this.entries.get(name);
    if (entry?.spec.kind !== 'loop') {
      this.trace('loop.bad', { name });
      return;
    }
    this.ensureLoaded(entry);
    const [voice] = entry.voices;
    // There is none when the driver is unavailable, fails to create one, or the budget is spent.
    if (!voice) return;
    try {
      voice.setLoop(true);
      voice.setVolume(volume ?? entry.spec.volume ?? 1);
      if (restart) playFromStart(voice);
      else voice.play();
      this.trace('loop.start', { name });
    } catch (error) {
      this.trace('loop.err', { name, err: String(error) });
    }
  }

  setVolume(name: string, volume: number): void {
    // Changes the present voices and not the spec, so the next start or play sets its own volume
    // again.
    for (const voice of this.entries.get(name)?.voices ?? []) quietly(() => voice.setVolume(volume));
  }

  /** The same voice every time, until its group is disposed. */
  acquire(name: string, group: string, src: SoundSource = null): AudioVoice | null {
    if (!this.driver.available()) return null;
    if (!this.entries.has(name)) this.register({ name, group, kind: 'stream', src });
    const entry = this.entries.get(name) as SoundEntry;
    // The source counts only when the voice is made; a later call with another source gets the
    // existing voice unchanged.
    if (entry.voices.length === 0 && this.hasRoomFor(name) && this.addVoice(entry, src)) {
      this.trace('acquire', { name, group });
    }
    return entry.voices[0] ?? null;
  }

  /** Pauses without rewinding. An effect that needs no player can't be stopped. */
  stop(name: string): void {
    const entry = this.entries.get(name);
    if (!entry) return;
    for (const voice of entry.voices) quietly(() => voice.pause());
    this.trace('stop', { name });
  }

  stopGroup(group: string): void {
    for (const { spec } of this.entriesOf(group)) this.stop(spec.name);
  }

  stopAll(): void {
    for (const name of this.entries.keys()) this.stop(name);
  }

  /** The entries stay registered, and load again when they are next needed. */
  dispose(group?: string): void {
    for (const entry of this.entriesOf(group)) {
      const { soundId, voices } = entry;
      // Compared with undefined because 0 is a valid id.
      if (soundId !== undefined) quietly(() => this.driver.sfx?.unloadSfx(soundId));
      for (const voice of voices) {
        // Two separate guards, so that a voice that fails to pause is still released.
        quietly(() => voice.pause());
        quietly(() => voice.release());
      }
      Object.assign(entry, unloaded());
      // Marks a load that is still under way as out of date, so that its result is not entered
      // here.
      entry.disposals += 1;
    }
    this.trace('dispose', { group: group ?? '*', alive: this.aliveVoices() });
  }

  stats() {
    const entries = this.entriesOf();
    const byGroup: Record<string, number> = {};
    // A group without voices is still listed, with 0.
    for (const { spec, voices } of entries) byGroup[spec.group] = (byGroup[spec.group] ?? 0) + voices.length;
    return {
      registered: entries.length,
      aliveVoices: this.aliveVoices(),
      sfxLoaded: entries.filter(({ soundId }) => soundId !== undefined).length,
      budget: this.maxVoices,
      byGroup,
      drops: this.drops,
    };
  }

  private entriesOf(group?: string): SoundEntry[] {
    return [...this.entries.values()].filter(({ spec }) => group === undefined || spec.group === group);
  }

  private hasRoomFor(name: string): boolean {
    // Counts the voices of all groups, as the limit is shared between them.
    const alive = this.aliveVoices();
    if (alive < this.maxVoices) return true;
    this.trace('budget.hit', { name, alive, budget: this.maxVoices });
    return false;
  }

  private addVoice(entry: SoundEntry, src: SoundSource): AudioVoice | null {
    const voice = quietly(() => this.driver.create(src));
    if (!voice) return null;
    // A voice must be listed here to count against the budget and to be released by dispose.
    entry.voices.push(voice);
    entry.loaded = true;
    return voice;
  }

  private async loadEffect(entry: SoundEntry, sfx: SfxDriver): Promise<void> {
    const { spec, disposals } = entry;
    // Set before the first await, so the next caller already sees it.
    entry.loading = true;
    try {
      const soundId = await sfx.loadSfx(spec.src);
      // The count was copied before the wait. If it has changed, the entry was disposed meanwhile,
      // and the sound just loaded is unloaded because nothing would refer to it any more.
      if (entry.disposals === disposals) {
        entry.loaded = soundId >= 0;
        entry.soundId = entry.loaded ? soundId : undefined;
        this.trace('load.sfx', { name: spec.name, soundId });
      } else if (soundId >= 0) sfx.unloadSfx(soundId);
    } catch (error) {
      this.trace('load.sfx.err', { name: spec.name, err: String(error) });
    } finally {
      // After a disposal the mark may be that of a newer load.
      if (entry.disposals === disposals) entry.loading = false;
    }
  }

  private loadVoices(entry: SoundEntry): void {
    const { spec } = entry;
    // A pool has at least one voice, even when 0 is asked for.
    const wanted = spec.kind === 'pooled' ? Math.max(1, spec.voices ?? 1) : 1;
    // Room is checked before each voice, so a pool may end up shorter than asked. A failed
    // creation uses up its turn, which keeps the loop finite.
    for (let made = 0; made < wanted && this.hasRoomFor(spec.name); made++) {
      const voice = this.addVoice(entry, spec.src);
      if (voice) quietly(() => this.prepare(voice, spec));
    }
    this.trace('load', { name: spec.name, voices: entry.voices.length });
  }

  /**
   * A pooled voice is played once at volume 0 and then parked; fireVoice sets the real volume at
   * each play. A loop is only set up here, and a stream is left to its caller.
   */
  private prepare(voice: AudioVoice, { kind, warmMs = WARM_MS, volume = 1 }: SoundSpec): void {
    if (kind === 'pooled') {
      voice.setVolume(0);
      voice.play();
      this.parkAfter(voice, warmMs);
    } else if (kind === 'loop') {
      voice.setLoop(true);
      voice.setVolume(volume);
    }
  }

  private parkAfter(voice: AudioVoice, ms: number): void {
    const park = () => {
      voice.pause();
      voice.seekTo(0);
    };
    // The guard is inside the scheduled job, because the voice may have been released by the time
    // it runs.
    this.driver.schedule(() => quietly(park), ms);
  }

  private fireEffect(entry: SoundEntry, volume: number, now: number): void {
    const { name } = entry.spec;
    if (entry.soundId === undefined) {
      this.trace('play.loading', { name });
      return;
    }
    // Set only when the effect is really played, so a play that came during the load does not hold
    // back the next one.
    entry.last = now;
    this.driver.sfx?.playSfx(entry.soundId, volume);
    this.trace('play.sfx', { name });
  }

  private fireVoice(entry: SoundEntry, volume: number, now: number): void {
    const { spec, voices } = entry;
    if (voices.length === 0) return;
    const index = entry.idx % voices.length;
    entry.last = now;
    // With three voices the turn goes 0, 1, 2 and back to 0, so a play overlaps the earlier ones
    // until the pool has gone round.
    entry.idx = (index + 1) % voices.length;
    const voice = voices[index];
    voice.setVolume(volume);
    playFromStart(voice);
    this.parkAfter(voice, spec.parkMs ?? PARK_MS);
    this.trace('play', { name: spec.name, voice: index });
  }
}

/**
 * The one bus that the app shares, which is what makes its voice limit hold for the sounds played
 * through it.
 */
export const audio = new AudioBus(createAudioDriver());
