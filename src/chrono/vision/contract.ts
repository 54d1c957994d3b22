export interface Point {
  x: number;
  y: number;
}

export type Dictionary = 'DICT_4X4_50';

export interface Marker {
  id: number;
  /** In pixels of the photo: the printed marker's top-left, top-right, bottom-right and bottom-left corner. */
  corners: Point[];
}

export interface MarkerDetection {
  /** Of the photo as it is shown, that is after its EXIF turn. */
  width: number;
  height: number;
  markers: Marker[];
}

export interface ImpactResult {
  /** False when the photo doesn't show enough of the sheet to measure on it. */
  rectOk: boolean;
  /** In centimetres from the target's centre, y up. */
  impacts: Point[];
}

type Numbers = readonly number[];

/** Photos are JPEGs as base64 text. A call rejects when its photo can't be decoded or the work can't be done. */
export interface Aruco {
  detect(photo: string, dictionary: Dictionary): Promise<MarkerDetection>;
  /** A square PNG as base64 text, whose edges are those of the marker's black border. */
  generate(id: number, sizePx: number, dictionary: Dictionary): Promise<string>;
  /**
   * @param corners x and y in centimetres of the four corners of each marker of `ids`
   * @param hsv lower and upper bound of two bands of red, each as hue (0 to 179), saturation and value (0 to 255)
   * @param params smallest and largest mark in cm², pixels per centimetre to work at, radius of the target in cm
   */
  detectImpactsRed(
    photo: string,
    dictionary: Dictionary,
    ids: Numbers,
    corners: Numbers,
    hsv: Numbers,
    params: Numbers,
  ): Promise<ImpactResult>;
  /** @param params those of `detectImpactsRed`, then the local threshold's block and constant, and the least circularity */
  detectImpactsAuto(
    photo: string,
    dictionary: Dictionary,
    ids: Numbers,
    corners: Numbers,
    params: Numbers,
  ): Promise<ImpactResult>;
}
