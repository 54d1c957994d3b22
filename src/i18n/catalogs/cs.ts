import about from './cs/about';
import auth from './cs/auth';
import base from './cs/base';
import command from './cs/command';
import common from './cs/common';
import emergency from './cs/emergency';
import equipment from './cs/equipment';
import field from './cs/field';
import forms from './cs/forms';
import games from './cs/games';
import grouptrack from './cs/grouptrack';
import messaging from './cs/messaging';
import notifprefs from './cs/notifprefs';
import notifs from './cs/notifs';
import precision from './cs/precision';
import profile from './cs/profile';
import screens from './cs/screens';
import signals from './cs/signals';
import signup from './cs/signup';
import sim from './cs/sim';
import tabs from './cs/tabs';
import telemetry from './cs/telemetry';
import tools from './cs/tools';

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
