import about from './sv/about';
import auth from './sv/auth';
import base from './sv/base';
import command from './sv/command';
import common from './sv/common';
import emergency from './sv/emergency';
import equipment from './sv/equipment';
import field from './sv/field';
import forms from './sv/forms';
import games from './sv/games';
import grouptrack from './sv/grouptrack';
import messaging from './sv/messaging';
import notifprefs from './sv/notifprefs';
import notifs from './sv/notifs';
import precision from './sv/precision';
import profile from './sv/profile';
import screens from './sv/screens';
import signals from './sv/signals';
import signup from './sv/signup';
import sim from './sv/sim';
import tabs from './sv/tabs';
import telemetry from './sv/telemetry';
import tools from './sv/tools';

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
