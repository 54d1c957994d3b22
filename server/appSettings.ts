import { CODE_LENGTH, CODE_TTL_SECONDS } from './account/codes';
import type { Routes } from './http/app';
import { PASSWORD_MIN } from './http/input';
import { POWER_CLASSES_AR } from './regulations';

const TERMS = `SAMPLE TERMS OF SERVICE

These terms belong to the local sample server. They bind nobody.

1. Your account. You give an email address and an alias. Everything you enter stays on this machine and is gone when the server stops, unless it was started with a data folder.

2. Fair play. Replicas are chronographed before each game. Whoever runs a field may turn anyone away whose replica is above the field's limit.

3. Eye protection. Nobody enters a field without full-seal eye protection. The app's figures never replace it.

4. Your replicas. Records of your replicas stay on your phone until you hand one over with a code.

5. Leaving. You can sign out at any time.

PRIVACY

Field-safety details (emergency contact, blood type, medical notes) are meant for the staff of a game day only. Diagnostics are sent only when you switch them on.`;

const WAIVER = {
  en: `SAMPLE WAIVER

I know that airsoft is played with projectiles that can hurt. I wear full-seal eye protection at all times on the field, I follow the marshals' calls, and I play within the power limit of my replica's class.

I take part at my own risk and I am fit to do so. This text is sample data and binds nobody.`,
  es: `DESCARGO DE MUESTRA

Sé que el airsoft se juega con proyectiles que pueden lastimar. Llevo protección ocular sellada en todo momento dentro del campo, sigo las indicaciones de los árbitros y juego dentro del límite de potencia de la clase de mi réplica.

Participo bajo mi propia responsabilidad y estoy en condiciones de hacerlo. Este texto es de muestra y no obliga a nadie.`,
};

export const defaultConfig = () => ({
  update: { min_version: '0.1.0' },
  auth: { otp_code_length: CODE_LENGTH, password_min: PASSWORD_MIN, otp_ttl_seconds: CODE_TTL_SECONDS },
  regulation: { rau: POWER_CLASSES_AR },
  legal: { signup_waiver: WAIVER },
  tracking: { active_sec: 5, min_distance_m: 8 },
});

export type AppSettings = ReturnType<typeof defaultConfig>;

export const settingsRoutes = (config: AppSettings): Routes => ({
  'GET /config': () => ({ json: config }),
  'GET /legal/terms': () => ({ json: { terms: TERMS } }),
});
