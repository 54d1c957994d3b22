import about from './fi/about';
import auth from './fi/auth';
import base from './fi/base';
import command from './fi/command';
import common from './fi/common';
import emergency from './fi/emergency';
import equipment from './fi/equipment';
import field from './fi/field';
import forms from './fi/forms';
import games from './fi/games';
import grouptrack from './fi/grouptrack';
import messaging from './fi/messaging';
import notifprefs from './fi/notifprefs';
import notifs from './fi/notifs';
import precision from './fi/precision';
import profile from './fi/profile';
import screens from './fi/screens';
import signals from './fi/signals';
import signup from './fi/signup';
import sim from './fi/sim';
import tabs from './fi/tabs';
import telemetry from './fi/telemetry';
import tools from './fi/tools';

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
