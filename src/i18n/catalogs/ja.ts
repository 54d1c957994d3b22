import about from './ja/about';
import auth from './ja/auth';
import base from './ja/base';
import command from './ja/command';
import common from './ja/common';
import emergency from './ja/emergency';
import equipment from './ja/equipment';
import field from './ja/field';
import forms from './ja/forms';
import games from './ja/games';
import grouptrack from './ja/grouptrack';
import messaging from './ja/messaging';
import notifprefs from './ja/notifprefs';
import notifs from './ja/notifs';
import precision from './ja/precision';
import profile from './ja/profile';
import screens from './ja/screens';
import signals from './ja/signals';
import signup from './ja/signup';
import sim from './ja/sim';
import tabs from './ja/tabs';
import telemetry from './ja/telemetry';
import tools from './ja/tools';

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
