import { registerRootComponent } from 'expo';
import { App } from '#/app/App';
import { onlyHere } from '#/platform/singleTab';

onlyHere(() => registerRootComponent(App));
