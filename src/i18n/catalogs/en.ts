import about from './en/about';
import auth from './en/auth';
import base from './en/base';
import command from './en/command';
import common from './en/common';
import emergency from './en/emergency';
import equipment from './en/equipment';
import field from './en/field';
import forms from './en/forms';
import games from './en/games';
import grouptrack from './en/grouptrack';
import messaging from './en/messaging';
import notifprefs from './en/notifprefs';
import notifs from './en/notifs';
import precision from './en/precision';
import profile from './en/profile';
import screens from './en/screens';
import signals from './en/signals';
import signup from './en/signup';
import sim from './en/sim';
import tabs from './en/tabs';
import telemetry from './en/telemetry';
import tools from './en/tools';

/** English defines the key set: the other languages fall back to it text by text. */
export const en = {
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
