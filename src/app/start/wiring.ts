// Where a feature must hear of something below it: `onSignOut` of the account, for one. This loads at every start, so
// heavy code is imported only when it is needed.
export {};
