/** Only browsers draw what nobody sees (see the browser's version). */
export const offscreenRest: object = {};
