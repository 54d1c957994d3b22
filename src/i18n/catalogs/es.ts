import about from './es/about';
import auth from './es/auth';
import base from './es/base';
import command from './es/command';
import common from './es/common';
import emergency from './es/emergency';
import equipment from './es/equipment';
import field from './es/field';
import forms from './es/forms';
import games from './es/games';
import grouptrack from './es/grouptrack';
import messaging from './es/messaging';
import notifprefs from './es/notifprefs';
import notifs from './es/notifs';
import precision from './es/precision';
import profile from './es/profile';
import screens from './es/screens';
import signals from './es/signals';
import signup from './es/signup';
import sim from './es/sim';
import tabs from './es/tabs';
import telemetry from './es/telemetry';
import tools from './es/tools';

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
