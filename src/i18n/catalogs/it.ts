import about from './it/about';
import auth from './it/auth';
import base from './it/base';
import command from './it/command';
import common from './it/common';
import emergency from './it/emergency';
import equipment from './it/equipment';
import field from './it/field';
import forms from './it/forms';
import games from './it/games';
import grouptrack from './it/grouptrack';
import messaging from './it/messaging';
import notifprefs from './it/notifprefs';
import notifs from './it/notifs';
import precision from './it/precision';
import profile from './it/profile';
import screens from './it/screens';
import signals from './it/signals';
import signup from './it/signup';
import sim from './it/sim';
import tabs from './it/tabs';
import telemetry from './it/telemetry';
import tools from './it/tools';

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
