import about from './pt/about';
import auth from './pt/auth';
import base from './pt/base';
import command from './pt/command';
import common from './pt/common';
import emergency from './pt/emergency';
import equipment from './pt/equipment';
import field from './pt/field';
import forms from './pt/forms';
import games from './pt/games';
import grouptrack from './pt/grouptrack';
import messaging from './pt/messaging';
import notifprefs from './pt/notifprefs';
import notifs from './pt/notifs';
import precision from './pt/precision';
import profile from './pt/profile';
import screens from './pt/screens';
import signals from './pt/signals';
import signup from './pt/signup';
import sim from './pt/sim';
import tabs from './pt/tabs';
import telemetry from './pt/telemetry';
import tools from './pt/tools';

export default {
  common,
  auth,
  tabs,
  base,
  profile,
  about,
  screens,
  notifs,
  command,
  messaging,
  notifprefs,
  tools,
  equipment,
  precision,
  grouptrack,
  games,
  signup,
  field,
  forms,
  sim,
  telemetry,
  signals,
  emergency,
};
