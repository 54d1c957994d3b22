import about from './da/about';
import auth from './da/auth';
import base from './da/base';
import command from './da/command';
import common from './da/common';
import emergency from './da/emergency';
import equipment from './da/equipment';
import field from './da/field';
import forms from './da/forms';
import games from './da/games';
import grouptrack from './da/grouptrack';
import messaging from './da/messaging';
import notifprefs from './da/notifprefs';
import notifs from './da/notifs';
import precision from './da/precision';
import profile from './da/profile';
import screens from './da/screens';
import signals from './da/signals';
import signup from './da/signup';
import sim from './da/sim';
import tabs from './da/tabs';
import telemetry from './da/telemetry';
import tools from './da/tools';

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
