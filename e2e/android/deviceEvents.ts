/** How an event from the native side reaches the app. The phone plugs `emit` in when it starts. */
export const deviceEvents: { emit(name: string, payload: object): void } = { emit() {} };
