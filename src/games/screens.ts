// The screens that need the server load as one bundle: what two bundles share would be loaded at start.
export {};
