// Rules are tested in one known zone; a test that is about zones sets its own.
process.env.TZ = 'Europe/Minsk';
