import about from './zh-Hant/about';
import auth from './zh-Hant/auth';
import base from './zh-Hant/base';
import command from './zh-Hant/command';
import common from './zh-Hant/common';
import emergency from './zh-Hant/emergency';
import equipment from './zh-Hant/equipment';
import field from './zh-Hant/field';
import forms from './zh-Hant/forms';
import games from './zh-Hant/games';
import grouptrack from './zh-Hant/grouptrack';
import messaging from './zh-Hant/messaging';
import notifprefs from './zh-Hant/notifprefs';
import notifs from './zh-Hant/notifs';
import precision from './zh-Hant/precision';
import profile from './zh-Hant/profile';
import screens from './zh-Hant/screens';
import signals from './zh-Hant/signals';
import signup from './zh-Hant/signup';
import sim from './zh-Hant/sim';
import tabs from './zh-Hant/tabs';
import telemetry from './zh-Hant/telemetry';
import tools from './zh-Hant/tools';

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
