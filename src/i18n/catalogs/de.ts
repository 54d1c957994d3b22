import about from './de/about';
import auth from './de/auth';
import base from './de/base';
import command from './de/command';
import common from './de/common';
import emergency from './de/emergency';
import equipment from './de/equipment';
import field from './de/field';
import forms from './de/forms';
import games from './de/games';
import grouptrack from './de/grouptrack';
import messaging from './de/messaging';
import notifprefs from './de/notifprefs';
import notifs from './de/notifs';
import precision from './de/precision';
import profile from './de/profile';
import screens from './de/screens';
import signals from './de/signals';
import signup from './de/signup';
import sim from './de/sim';
import tabs from './de/tabs';
import telemetry from './de/telemetry';
import tools from './de/tools';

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
