const reactNative = require('@react-native/jest-preset/jest/resolver');
const worklets = require('react-native-worklets/jest/resolver');

/** Jest takes one resolver, and React Native and the worklets each bring their own. */
module.exports = (request, options) =>
  worklets(request, {
    ...options,
    defaultResolver: (name, changed) =>
      reactNative(name, { ...changed, defaultResolver: options.defaultResolver }),
  });
