// A plugin of the app's configuration: the Android package carries the licence notices too, among its assets.
const { cpSync } = require('node:fs');
const path = require('node:path');
const { withDangerousMod } = require('expo/config-plugins');

module.exports = (config) =>
  withDangerousMod(config, [
    'android',
    (project) => {
      const { projectRoot, platformProjectRoot } = project.modRequest;
      cpSync(
        path.join(projectRoot, 'public/NOTICES.txt'),
        path.join(platformProjectRoot, 'app/src/main/assets/NOTICES.txt'),
      );
      return project;
    },
  ]);
