import about from './fr/about';
import auth from './fr/auth';
import base from './fr/base';
import command from './fr/command';
import common from './fr/common';
import emergency from './fr/emergency';
import equipment from './fr/equipment';
import field from './fr/field';
import forms from './fr/forms';
import games from './fr/games';
import grouptrack from './fr/grouptrack';
import messaging from './fr/messaging';
import notifprefs from './fr/notifprefs';
import notifs from './fr/notifs';
import precision from './fr/precision';
import profile from './fr/profile';
import screens from './fr/screens';
import signals from './fr/signals';
import signup from './fr/signup';
import sim from './fr/sim';
import tabs from './fr/tabs';
import telemetry from './fr/telemetry';
import tools from './fr/tools';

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
