import about from './ru/about';
import auth from './ru/auth';
import base from './ru/base';
import command from './ru/command';
import common from './ru/common';
import emergency from './ru/emergency';
import equipment from './ru/equipment';
import field from './ru/field';
import forms from './ru/forms';
import games from './ru/games';
import grouptrack from './ru/grouptrack';
import messaging from './ru/messaging';
import notifprefs from './ru/notifprefs';
import notifs from './ru/notifs';
import precision from './ru/precision';
import profile from './ru/profile';
import screens from './ru/screens';
import signals from './ru/signals';
import signup from './ru/signup';
import sim from './ru/sim';
import tabs from './ru/tabs';
import telemetry from './ru/telemetry';
import tools from './ru/tools';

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
