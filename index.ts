import { registerRootComponent } from 'expo';
import { otherTabNotice } from '#/app/start/otherTabNotice';
import { onlyHere } from '#/platform/storage/singleTab';

// Loaded only then: its stores read the device at once, and until then another tab may change what is there.
onlyHere(() => registerRootComponent(require('#/app/App').App), otherTabNotice);
