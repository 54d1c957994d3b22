/** Keeps tuples and texts exact but lets a number be any number, so that a value can start a variable or a state. */
type Constants<T> = T extends number
  ? number
  : T extends boolean
    ? boolean
    : T extends string
      ? T
      : { readonly [Key in keyof T]: Constants<T[Key]> };

/**
 * One row of the table that callers read as `conf.regulation.rau`. Its texts are closed sets and
 * stay so through `Constants`, so the compiler can check a `switch` over `key` for a missing case.
 * A row with a new key, colour or fire mode compiles only after the value has been added here.
 */
export interface PowerCategory {
  /**
   * Tells the rows apart: each value stands on one row of `powerCategories`, in the order listed
   * here. The type does not enforce that and would accept the same key twice.
   */
  key: 'r1' | 'r2' | 'r3' | 'r4' | 'r5';
  /**
   * Differs from row to row as well, though again only by the care taken in the table.
   */
  color: 'white' | 'green' | 'yellow' | 'red' | 'black';
  /** Limit in fps with a 0.20 g BB. */
  fps020: number;
  /**
   * A second limit in fps, lower than `fps020` on each row. Neither follows from the other: r4 and
   * r5 share 450 here, although their `fps020` is 500 and 600. For scale, 330 fps is 330 × 0.3048
   * = 100.6 m/s, which gives a 0.20 g BB about 1.01 J.
   */
  fps034: number;
  /** Minimum engagement distance. */
  medM: number;
  /**
   * Set on r1 alone, where it is 8 beside a `medM` of 0. On the other rows it is `undefined`,
   * which is not a distance of zero and turns a calculation into NaN, so test for it first. Do not
   * use a plain truth test on `medM` in the same way, because its 0 is a real value.
   */
  medAutoM?: number;
  /**
   * `semiauto` (r1 to r3) and `semi` (r4) are different values, so compare the whole text:
   * `startsWith('semi')` would put r4 together with the first three.
   */
  fireMode: 'semiauto' | 'semi' | 'bolt';
}

/**
 * Rows rise by `fps020` and by `medM`, and a search for the first row that is high enough depends
 * on that order. For 410 fps with a 0.20 g BB it passes r2 (400) and stops at r3 (430); above 600
 * it finds nothing. The same search by `fps034` stops at r4 for 450 and can never reach r5, which
 * has the same limit. The declared type gives every row an optional `medAutoM`, so it can be read
 * without first checking which row it is.
 */
const powerCategories: readonly PowerCategory[] = [
  { key: 'r1', color: 'white', fps020: 330, fps034: 300, medM: 0, medAutoM: 8, fireMode: 'semiauto' },
  { key: 'r2', color: 'green', fps020: 400, fps034: 360, medM: 10, fireMode: 'semiauto' },
  { key: 'r3', color: 'yellow', fps020: 430, fps034: 400, medM: 15, fireMode: 'semiauto' },
  { key: 'r4', color: 'red', fps020: 500, fps034: 450, medM: 20, fireMode: 'semi' },
  { key: 'r5', color: 'black', fps020: 600, fps034: 450, medM: 30, fireMode: 'bolt' },
];

/**
 * The annotation makes this a list of any length. Written directly inside `values`, it would
 * become a tuple of exactly these four texts, and code that passes other addresses to the same
 * place would no longer fit the type. Each entry is a full WebSocket address, scheme included.
 */
const relays: readonly string[] = [
  'wss://relay.damus.io',
  'wss://nos.lol',
  'wss://relay.primal.net',
  'wss://relay.snort.social',
];

/**
 * Some values depend on each other but are written out by hand, so change them together. In
 * `chronograph.stream`, 44100 / 3 gives the `rawRateHz` of 14700, and `antiAliasHz` (7000) has to
 * stay below half of that, 7350. `recommendedBbBands` rises by `maxJ` and ends in infinity, so a
 * search for the first sufficient row always ends: 1.2 J passes 1 and gets the band of 1.5, [0.25,
 * 0.28]. `log.types` also covers longer names: `sim.telemetry.session` is kept at `info`, while
 * `sim.fire` needs `error`.
 */
const values = {
  app: {
    shareUrl: 'https://halvorex.app',
    privacyUrl: 'https://halvorex.app/privacy',
  },

  field: {
    mapsHost: 'www.google.com',
    socialHost: 'www.instagram.com',
  },

  network: {
    requestTimeoutMs: 15000,
    outboxBackoffBaseMs: 3000,
    outboxBackoffMaxMs: 120000,
    outboxMaxAttempts: 5,
    outboxMaxRows: 5000,
  },

  tracking: {
    fallbackIntervalMs: 5000,
    fallbackDistanceM: 8,
  },

  arReveal: {
    standbackRatio: 1.1,
    maxDistanceM: 8,
    aimConeDeg: 32,
    holdMs: 900,
    pollMs: 200,
    prismOpacity: 0.75,
    labelScale: 0.3,
    characterWidthM: 0.7,
    characterDepthM: 0.4,
    characterHeightFallbackM: 1.75,
    characterBboxHFallback: 0.02,
  },

  ui: {
    splashMinMs: 3000,
    livePollMs: 4000,
    livePollBackoffMaxMs: 30000,
    livePollBackoffMaxExp: 8,
    avisoAutoAdvanceMs: 6000,
    avisoCardHeight: 148,
    flatListInitialRender: 10,
    flatListMaxPerBatch: 10,
    flatListWindowSize: 11,
    flatListBatchingPeriodMs: 50,
  },

  sim: {
    customLevels: {
      soldierDefaultSpanM: 10,
      choreo: { walkSpeed: 1.4, runSpeed: 3.2, approachStopM: 6, turnMs: 900 },
    },
    heading: { captureMs: 1200, minStability: 0.9, offsetDeg: 0 },
    telemetry: {
      stallMs: 600,
      poseEpsilon: 0.002,
      minFramesToReport: 30,
      maxTransitions: 40,
      lastShots: 40,
      pathPoints: 10,
    },
    zeroHold: { budgetClicks: 0.5, pitchMaxDeg: 6, cantMaxDeg: 5 },
    fireInput: {
      refractoryMs: 90,
      acoustic: { matchSim: 0.7, gated: true, suppressShotSfx: true },
      // Android key codes: volume up, volume down, enter, D-pad centre, headset hook.
      key: { codes: [24, 25, 66, 23, 79], ignoreRepeats: true },
    },
    challenges: {
      score: { base: 100, perMetre: 4, comboStep: 25, windPerKmh: 3, movingBonus: 60 },
      headshotValue: 5,
      figureHp: { easy: 1, medium: 3, hard: 5 },
      maxFigures: 5,
      maxBalloons: 6,
      catDistMax: { balloon: 40, figure: 50, zombie: 50 },
      opEliteAmmoMult: 3,
      rookieTimeEarlyMs: 300000,
      rookieTimeLateMs: 150000,
      attemptMaxMs: 300000,
      safeStaticCharacters: false,
      propMountStepMs: 70,
      propCullMaxDistM: 80,
      propBudgetMax: 24,
      authoredSquadMax: 4,
      tierWindCap: { easy: 15, medium: 25, hard: 35 },
      soldier: { waveTotal: 12 },
      zombie: {
        squad: 3,
        stock: 10,
        hp: { easy: 2, medium: 4, hard: 6 },
        shotMargin: { easy: 1.7, medium: 1.45, hard: 1.2 },
        starThresholds: { easy: [5, 7, 9], medium: [4, 6, 8], hard: [3, 5, 7] },
        headshotScoreMult: 2,
        legFactor: 0.5,
        walkAfterMs: 6000,
        walkSpeed: 1.2,
        runSpeed: 2.6,
        attackDist: 2,
        maxMoving: 2,
      },
    },
  },

  log: {
    minLevel: 'error',
    types: {
      'sim.telemetry': 'info',
      'chrono.telemetry': 'info',
      'groupgps.telemetry': 'info',
      'hopup.telemetry': 'info',
      'marksmanship.telemetry': 'info',
      'satisfaction.telemetry': 'info',
    },
    recent: 100,
    breadcrumbs: 50,
  },

  satisfaction: {
    minSessions: 8,
    cooldownDays: 60,
    maxPrompts: 3,
    lowScoreMax: 2,
    noteMaxLen: 500,
  },

  notifications: {
    inbox_window: 30,
    forward_limit: 50,
    page_size: 20,
    loadOlderThreshold: 0.4,
    maxRows: 500,
  },

  announcements: {
    syncStaleMs: 45000,
    maxRows: 100,
    archiveMax: 20,
  },

  messaging: {
    titleMax: 120,
    bodyMax: 1000,
  },

  security: {
    kdf: { N: 16384, r: 8, p: 1, dkLen: 32, saltBytes: 16 },
  },

  ballistics: {
    telemetry: { minSolvesToReport: 1 },
    dragCoefficient: 0.3,
    magnusLiftSlope: 0.5,
    magnusLiftMax: 0.35,
    spinDecayTauS: 10,
    spinRatioMax: 0.08,
    rangeMomentumK: 1700,
    rangeMomentumB: 12,
    rangeBandMargin: 0.12,
    lipoChargeTopoff: 1.15,
    maxHoldoverDeg: 7,
    effRangeNeutralHop: 0.5,
    sim: {
      dtS: 0.001,
      sampleEveryM: 0.05,
      maxRangeM: 130,
      dtFastS: 0.002,
      sampleEveryFastM: 0.5,
      hopScanCoarse: 0.1,
      hopScanRefine: 0.025,
    },
    bbMasses: [0.2, 0.23, 0.25, 0.28, 0.3, 0.32, 0.36, 0.4],
  },

  regulation: {
    minImpactEnergyJ: 0.25,
    lipoCell: { full: 4.2, storage: 3.8, cutoff: 3.3 },
    lipoMaxChargeC: 5,
    recommendedBbBands: [
      { maxJ: 1, band: [0.2, 0.25] },
      { maxJ: 1.5, band: [0.25, 0.28] },
      { maxJ: 2, band: [0.28, 0.32] },
      { maxJ: Number.POSITIVE_INFINITY, band: [0.32, 0.4] },
    ],
    rau: powerCategories,
  },

  tools: {
    defaults: {
      fpsRef: 330,
      bbMassG: 0.2,
      targetDistM: 25,
      zeroDistM: 30,
      atmos: { tempC: 20, humidityPct: 50, altitudeM: 0 },
      shotHeightM: 1.5,
      sightCm: 2.5,
      diameterMm: 6,
      battery: { capacityMah: 1300, currentA: 1.3, rateC: 2 },
    },
    chartMaxM: 100,
    rangeTableStepM: 10,
    hopStep: 0.05,
    energyBandsJ: [0.1, 0.3, 0.5, 1],
    coach: {
      overUnder: 0.08,
      maxed: 0.92,
      heavierFlat: 0.85,
      heavierMassG: 0.32,
      windCm: 5,
    },
    compass: {
      windowMs: 1000,
      tickMs: 120,
      stabilityFloor: 0.7,
      levelWarnDeg: 60,
      levelHyst: 15,
      levelSampleMs: 200,
    },
    iso: { minDriftM: 0.3, gridStepNearM: 20, gridStepFarM: 25, gridSwitchM: 60 },
  },

  equipment: {
    maintenanceRoundsInterval: 30000,
    photo: { maxWidth: 1024, quality: 0.7 },
  },

  chronograph: {
    soundSpeedBaseMps: 331.4,
    soundSpeedTempCoef: 0.6,
    defaultPhoneOffsetCm: 0,
    defaultDistanceM: 10,
    v0SearchMinMps: 30,
    v0SearchMaxMps: 300,
    v0BisectionIters: 28,
    plausibleV0FpsMin: 150,
    plausibleV0FpsMax: 600,
    maxEnergyJ: 3.34,
    minV0Fps: 180,
    minDistanceM: 5,
    maxDistanceM: 20,
    outlier: { minSamples: 5, bandFps: 25, bandFrac: 0.05, maxDropFrac: 0.4 },
    shotAnchorOffsetMs: 0,
    capture: {
      sampleRate: 44100,
      windowMs: 1500,
      demo: {
        leadMs: 120,
        tailMs: 140,
        noise: 0.02,
        shotFreqHz: 3800,
        shotTauMs: 1.6,
        shotAmp: 1,
        impactFreqHz: 5200,
        impactTauMs: 1.1,
        impactAmp: 0.85,
      },
    },
    stream: {
      sampleRate: 44100,
      decimateFactor: 3,
      rawRateHz: 14700,
      antiAliasHz: 7000,
      chunkMs: 80,
      highPassHz: 2000,
      attackMs: 0.3,
      releaseMs: 8,
      rollingSeconds: 3,
      warmupMs: 250,
      noiseFloorTauS: 0.4,
      demoStepMs: 80,
      displayBins: 140,
      displaySeconds: 1.5,
      demoDtMs: 130,
      demoDtJitterMs: 10,
      demoResonanceHz: 3500,
    },
    signature: {
      shots: 5,
      snippetPreMs: 4,
      snippetPostMs: 40,
      similarity: 0.7,
      spectrumBands: 48,
      spectralSimilarity: 0.6,
      marcadoraMatchSim: 0.7,
      dianaCollectSim: 0,
      shotRejectSim: 0.8,
      blankDecayFrac: 0.12,
      blankFloorMs: 15,
      blankCeilMs: 70,
      onsetMinCrest: 7,
      onsetAbsFloor: 0.01,
      onsetRefractoryMs: 6,
      impactCrest: 2.2,
      impactCrestFloor: 1.5,
      impactEdgeFrac: 0.2,
      impactEdgeMaxBacktrackMs: 12,
      dtPriorSdFloorMs: 8,
      dtPriorWiden: 1.5,
      resonanceSearchLoHz: 1500,
      resonanceSearchHiHz: 7000,
      resonanceBandHz: 350,
      resonanceMinRatio: 0.25,
      measureMinResonanceRatio: 0.15,
    },
    continuous: { maxRows: 50, defaultBlankMs: 30, armWindowMs: 1000 },
    telemetry: { maxSamples: 256, maxRows: 60 },
    rangefinder: { markerMm: 150, calibrationDistanceM: 2, dictionary: 'DICT_4X4_50', markerId: 7 },
    marker: { exportPx: 700 },
  },

  precision: {
    telemetry: { minShotsToReport: 1 },
    markerSizeCm: 2.4,
    dictionary: 'DICT_4X4_50',
    markerIds: [0, 1, 2, 3],
    markerCentersCm: [
      [-8.5, 12.5],
      [8.5, 12.5],
      [8.5, -12.5],
      [-8.5, -12.5],
    ],
    bullRadiusCm: 2.5,
    ringsCm: [1, 2, 3, 4, 5, 6, 7, 8],
    outerRadiusCm: 9,
    rangefinderMarkerMm: 24,
    // Red lies at both ends of the hue circle, hence two ranges.
    redHsv: { loLow: [0, 90, 60], loHigh: [10, 255, 255], hiLow: [170, 90, 60], hiHigh: [179, 255, 255] },
    blobMinAreaCm2: 0.03,
    blobMaxAreaCm2: 4,
    autoBlockSize: 31,
    autoC: 12,
    autoMinCircularity: 0.5,
    exportPx: 700,
  },

  groupTrack: {
    telemetry: { minSessionSec: 30 },
    pingIntervalSec: 15,
    bgPingIntervalSec: 30,
    fixIntervalMs: 4000,
    pingScalePerMembers: 50,
    pingScaleStepSec: 15,
    pingIntervalMaxSec: 60,
    labelMaxVisible: 60,
    cullPaddingPct: 0.25,
    sessionHours: 3,
    staleSec: 60,
    dropSec: 300,
    relays,
    kinds: { location: 30420, control: 30421 },
    qrScheme: 'halvorex://group',
    inviteVersion: 1,
    record: {
      enabledDefault: false,
      joinOptInDefault: false,
      flushEveryPoints: 25,
      flushEverySec: 20,
      retentionDays: 30,
      minMoveM: 4,
      maxJumpMps: 45,
      recordMinMoveM: 5,
      recordMinSpacingSec: 8,
      recordIdleSec: 60,
      simplifyToleranceM: 5,
    },
    trackView: {
      dwellRadiusM: 15,
      dwellMinSec: 120,
      chevronMinSpacingM: 25,
      chevronMaxPerTrack: 14,
      playbackSpeeds: [1, 10, 60, 300],
      playbackDefaultSpeed: 60,
      playbackHeadFps: 30,
      playbackTrailSec: 120,
      playbackTimePostMs: 200,
      encounterRadiusM: 20,
      encounterMinSec: 15,
    },
  },
} as const;

/**
 * The same object as `values`, not a copy, seen through a wider type. A flag such as
 * `safeStaticCharacters` reads as `boolean` instead of `false`, so the branch for `true` still
 * compiles, while `log.minLevel` remains the exact text `'error'`. `readonly` holds for the
 * compiler only: nothing is frozen, and a write forced through a cast would reach every module
 * that shares the object. Modules that take a number out while loading, as the API client does
 * with `requestTimeoutMs`, would keep the old one.
 */
export const conf: Constants<typeof values> = values;
