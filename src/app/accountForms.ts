// One bundle for the screens that check telephone numbers: what two bundles share would be part of the first load.
export { AuthFlow } from '#/account/AuthFlow';
export { ProfileComplete } from '#/account/ProfileComplete';
