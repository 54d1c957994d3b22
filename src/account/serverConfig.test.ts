import type { api } from '#/core/api';

/** What the app reads from this configuration; null when the server gives none. */
async function readWith(config: unknown) {
  jest.resetModules();
  const client = require('#/core/api').api as typeof api;
  jest.spyOn(client, 'get').mockImplementation(() => (config ? Promise.resolve(config) : Promise.reject(new Error())));
  const settings = require('./serverConfig') as typeof import('./serverConfig');
  await settings.loadConfig();
  const { otpCodeLength, passwordMin, otpTtlSeconds, trackingParams, signupWaiver, regulationRau } = settings;
  return {
    numbers: [otpCodeLength(), passwordMin(), otpTtlSeconds()],
    tracking: Object.values(trackingParams()),
    waivers: ['es', 'en', 'de'].map(signupWaiver),
    categories: regulationRau().length,
  };
}

test.each([
  { config: null, numbers: [6, 8, 90], tracking: [5000, 8], waivers: ['', '', ''], categories: 5 },
  {
    config: {
      auth: { otp_code_length: 4, password_min: 10, otp_ttl_seconds: 0 },
      tracking: { active_sec: 0, min_distance_m: 0 },
      legal: { signup_waiver: { es: 'Texto', en: '' } },
      regulation: { rau: [] },
    },
    numbers: [4, 10, 0],
    tracking: [5000, 0],
    waivers: ['Texto', 'Texto', 'Texto'],
    categories: 0,
  },
  {
    config: {
      auth: { otp_code_length: 4.5 },
      tracking: { active_sec: 12 },
      legal: { signup_waiver: { en: 'Text' } },
    },
    numbers: [6, 8, 90],
    tracking: [12000, 8],
    waivers: ['Text', 'Text', 'Text'],
    categories: 5,
  },
  // What is odd counts as missing, and costs nothing beside it.
  {
    config: {
      update: 7,
      auth: { otp_code_length: 1e308, password_min: '8', otp_ttl_seconds: 60 },
      tracking: { active_sec: {}, min_distance_m: 20 },
      legal: { signup_waiver: { en: { text: 'Text' }, es: 'Texto' } },
      regulation: { rau: [{ key: 'r1' }] },
    },
    numbers: [6, 8, 60],
    tracking: [5000, 20],
    waivers: ['Texto', 'Texto', 'Texto'],
    categories: 5,
  },
  { config: 'text', numbers: [6, 8, 90], tracking: [5000, 8], waivers: ['', '', ''], categories: 5 },
])('with the configuration $config', async ({ config, ...read }) => {
  expect(await readWith(config)).toEqual(read);
});
