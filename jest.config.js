/** Logic runs in plain Node on the browser's platform modules; storage, SQLite and files are in-memory stand-ins. */
module.exports = {
  testEnvironment: 'node',
  testTimeout: 30_000,
  globals: { __DEV__: false },
  // Looking it up in a test's own realm makes numeric loops many times slower.
  sandboxInjectedGlobals: ['Math'],
  roots: ['<rootDir>/src', '<rootDir>/server', '<rootDir>/scripts'],
  testMatch: ['**/*.test.ts', '**/*.test.tsx'],
  moduleFileExtensions: ['web.ts', 'web.tsx', 'web.js', 'ts', 'tsx', 'js', 'mjs', 'cjs', 'json'],
  transform: {
    '\\.[cm]?[jt]sx?$': [
      'babel-jest',
      {
        caller: { name: 'metro', bundler: 'metro', platform: 'web' },
        plugins: ['@babel/plugin-transform-dynamic-import'],
      },
    ],
  },
  transformIgnorePatterns: [
    'node_modules/(?!(@noble|expo|expo-[^/]+|@expo|react-native-[^/]+|@react-navigation|nostr-tools|three|property-graph)/)',
  ],
  resolver: '<rootDir>/scripts/jestResolver.js',
  setupFiles: ['<rootDir>/src/platform/testing/jsdomGaps.js'],
  moduleNameMapper: {
    '\\.page\\.json$': '<rootDir>/src/platform/testing/asset',
    '^#/(.*)$': '<rootDir>/src/$1',
    // Its build for browsers would fetch the engine.
    '^sql\\.js$': '<rootDir>/node_modules/sql.js/dist/sql-wasm.js',
    '^react-native$': 'react-native-web',
    // Its entry for `require` only passes this on, with a warning.
    '^three$': '<rootDir>/node_modules/three/build/three.module.js',
    '\\.(png|jpg|webp|svg|mp3|wav|stl|glb|wasm)$': '<rootDir>/src/platform/testing/asset',
  },
};
