/** Where parts of the HUD overlap, the higher one is drawn on top and takes the touch. */
export const LAYER = {
  weather: 6,
  droneAltitude: 9,
  reticle: 10,
  approach: 11,
  panels: 12,
  buttons: 13,
  trigger: 14,
  zoom: 15,
  scopeCorners: 16,
  markerCalibration: 17,
  drawer: 18,
  quitDialog: 24,
  flatWarning: 50,
} as const;
