import './shell/start/openApp';
