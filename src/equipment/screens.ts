// What lies behind the list of replicas, loaded on first use. What two lazy bundles share would go into the first load.
export { BbTests } from './logs/BbTests';
export { ChronoLog } from './logs/ChronoLog';
export { MaintenanceLog } from './logs/MaintenanceLog';
export { MarcadoraHistory } from './logs/MarcadoraHistory';
export { PrecisionLog } from './logs/PrecisionLog';
export { UsageLog } from './logs/UsageLog';
export { PhoneMount } from './mount/PhoneMount';
export { MarcadoraAcoustic } from './replica/MarcadoraAcoustic';
export { MarcadoraDetail } from './replica/MarcadoraDetail';
export { MarcadoraForm } from './replica/MarcadoraForm';
export { MarcadoraSetup } from './setup/MarcadoraSetup';
export { MarcadoraSight } from './setup/MarcadoraSight';
export { TransferIn } from './transfer/TransferIn';
export { TransferOut } from './transfer/TransferOut';
