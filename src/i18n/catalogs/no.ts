import about from './no/about';
import auth from './no/auth';
import base from './no/base';
import command from './no/command';
import common from './no/common';
import emergency from './no/emergency';
import equipment from './no/equipment';
import field from './no/field';
import forms from './no/forms';
import games from './no/games';
import grouptrack from './no/grouptrack';
import messaging from './no/messaging';
import notifprefs from './no/notifprefs';
import notifs from './no/notifs';
import precision from './no/precision';
import profile from './no/profile';
import screens from './no/screens';
import signals from './no/signals';
import signup from './no/signup';
import sim from './no/sim';
import tabs from './no/tabs';
import telemetry from './no/telemetry';
import tools from './no/tools';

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
