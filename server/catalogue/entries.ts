/** What the model viewer can show. The measures are those of the files in `assets/server/`. */

const beat = (clip: string, advance: string, es: string, en: string, more?: object) => ({
  clip,
  advance,
  text: { es, en },
  ...more,
});

const numbered = (beats: ReturnType<typeof beat>[]) => beats.map((one, index) => ({ id: `b${index}`, ...one }));

function clipsNamed(names: string) {
  const clips = names.split(' ').map((name) => ({ name }));
  return { clips, animations: clips.length };
}

/** `urlOf` gives the address of a file by its name. */
export const catalogueEntries = (urlOf: (name: string) => string) => [
  {
    key: 'depot_guard',
    name: 'Depot guard',
    category: 'character',
    model_url: urlOf('depot_guard.glb'),
    ...clipsNamed('idle walk run turn fire reload salute taunt hit_chest hit_head death'),
    target_height_m: 1.75,
    bbox_w: 1.27,
    bbox_h: 1.75,
    bbox_d: 1.13,
    bbox_min_y: 0,
    stories: [
      {
        key: 'watch',
        name: 'La guardia',
        is_default: true,
        loop: false,
        beats: numbered([
          beat('salute', 'clip_end', 'Bienvenido al depósito.', 'Welcome to the depot.'),
          beat('idle', 'tap', 'Tocá la pantalla cuando estés listo.', 'Tap the screen when you are ready.', {
            loopClip: true,
          }),
          beat('reload', 'after_ms', 'Cargador lleno. Empieza la ronda.', 'A full magazine. The round begins.', {
            holdMs: 2900,
            audio: 'reload',
            audioStopOnEnd: true,
          }),
        ]),
        audios: [{ key: 'reload', url: urlOf('reload.wav') }],
      },
      {
        key: 'patrol',
        name: 'La ronda',
        is_default: false,
        loop: true,
        beats: numbered([
          beat('walk', 'after_ms', 'Todo tranquilo junto a la cerca.', 'All quiet along the fence.', {
            holdMs: 3000,
            loopClip: true,
          }),
          beat('run', 'after_ms', '¡Movimiento en el portón!', 'Movement at the gate!', {
            holdMs: 2000,
            loopClip: true,
          }),
          beat('hit_chest', 'clip_end', '¡Impacto! Siempre se canta.', 'Hit! Always call it.', { holdMs: 500 }),
        ]),
        audios: [],
      },
    ],
  },
  {
    key: 'flying_eye',
    name: 'Flying eye',
    category: 'creature',
    model_url: urlOf('flying_eye.glb'),
    ...clipsNamed('stand fly'),
    target_height_m: 0.64,
    bbox_w: 0.97,
    bbox_h: 0.64,
    bbox_d: 1.22,
    // The portal carries a creature's lowest point along its axis. A flyer names its middle, and is lifted elsewhere.
    bbox_min_y: 0.5,
    height_nudge_m: 0.36,
    stories: [
      {
        key: 'visit',
        name: 'La visita',
        is_default: true,
        loop: false,
        beats: numbered([
          beat('stand', 'clip_end', 'Algo te está mirando.', 'Something is watching you.'),
          beat('fly', 'after_ms', 'Y ya te vio.', 'And it has seen you.', { holdMs: 2400, loopClip: true }),
        ]),
        audios: [],
      },
    ],
  },
  {
    key: 'wormhole_concept',
    name: 'Wormhole',
    category: 'effect',
    model_url: urlOf('wormhole_concept.glb'),
    ...clipsNamed('Animation'),
    target_height_m: 1,
    bbox_w: 3.404,
    bbox_h: 3.404,
    bbox_d: 6.897,
    bbox_min_y: -1.702,
    stories: [],
  },
];
