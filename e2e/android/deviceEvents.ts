/** How an event from the native side reaches the app. The phone plugs `emit` in when it starts. */
export const deviceEvents: { emit(name: string, payload: object): void } = { emit() {} };

/** A request takes the app out of the front for a moment, even if all has been granted long ago. */
export const asking =
  <Answer>(answer: () => Promise<Answer>) =>
  async () => {
    deviceEvents.emit('appStateDidChange', { app_state: 'background' });
    await new Promise((resolve) => setTimeout(resolve, 5));
    deviceEvents.emit('appStateDidChange', { app_state: 'active' });
    return answer();
  };
