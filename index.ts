import { registerRootComponent } from 'expo';
import { App } from '#/app/App';
import { onlyHere } from '#/platform/storage/singleTab';

onlyHere(() => registerRootComponent(App));
