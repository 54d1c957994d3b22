import { conf } from '#/core/conf';

/** For the lists that may grow to hundreds of rows. */
export const listTuning = {
  initialNumToRender: conf.ui.flatListInitialRender,
  maxToRenderPerBatch: conf.ui.flatListMaxPerBatch,
  windowSize: conf.ui.flatListWindowSize,
  removeClippedSubviews: true,
  updateCellsBatchingPeriod: conf.ui.flatListBatchingPeriodMs,
};
