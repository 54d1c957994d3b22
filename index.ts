import { registerRootComponent } from 'expo';
import { App } from '#/app/App';
import { otherTabNotice } from '#/app/start/otherTabNotice';
import { onlyHere } from '#/platform/storage/singleTab';

onlyHere(() => registerRootComponent(App), otherTabNotice);
