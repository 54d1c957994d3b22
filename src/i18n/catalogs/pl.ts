import about from './pl/about';
import auth from './pl/auth';
import base from './pl/base';
import command from './pl/command';
import common from './pl/common';
import emergency from './pl/emergency';
import equipment from './pl/equipment';
import field from './pl/field';
import forms from './pl/forms';
import games from './pl/games';
import grouptrack from './pl/grouptrack';
import messaging from './pl/messaging';
import notifprefs from './pl/notifprefs';
import notifs from './pl/notifs';
import precision from './pl/precision';
import profile from './pl/profile';
import screens from './pl/screens';
import signals from './pl/signals';
import signup from './pl/signup';
import sim from './pl/sim';
import tabs from './pl/tabs';
import telemetry from './pl/telemetry';
import tools from './pl/tools';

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
