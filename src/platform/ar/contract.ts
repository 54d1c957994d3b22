export interface ArEngine {
  name: string;
  version: string;
  isSupported(): Promise<boolean>;
}
