// One bundle for the screens that check telephone numbers: what two bundles share would be part of the first load.

export { ProfileComplete } from '#/account/profile/ProfileComplete';
export { AuthFlow } from '#/account/signIn/AuthFlow';
