import about from './ko/about';
import auth from './ko/auth';
import base from './ko/base';
import command from './ko/command';
import common from './ko/common';
import emergency from './ko/emergency';
import equipment from './ko/equipment';
import field from './ko/field';
import forms from './ko/forms';
import games from './ko/games';
import grouptrack from './ko/grouptrack';
import messaging from './ko/messaging';
import notifprefs from './ko/notifprefs';
import notifs from './ko/notifs';
import precision from './ko/precision';
import profile from './ko/profile';
import screens from './ko/screens';
import signals from './ko/signals';
import signup from './ko/signup';
import sim from './ko/sim';
import tabs from './ko/tabs';
import telemetry from './ko/telemetry';
import tools from './ko/tools';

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
