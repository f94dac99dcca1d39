/**
 * The type checker reads the phone's version of every facility. This list has it read the browser's too: it stops
 * compiling when that lacks something, or answers otherwise.
 */
export type Agreeing = [
  Covers<typeof import('./animation'), typeof import('./animation/index.web')>,
  Covers<typeof import('./appState'), typeof import('./appState/index.web')>,
  Covers<typeof import('./authorizedImage'), typeof import('./authorizedImage/index.web')>,
  Covers<typeof import('./backButton'), typeof import('./backButton/index.web')>,
  Covers<typeof import('./calendar'), typeof import('./calendar/index.web')>,
  Covers<typeof import('./camera'), typeof import('./camera/index.web')>,
  Covers<typeof import('./colorScheme'), typeof import('./colorScheme/index.web')>,
  Covers<typeof import('./database'), typeof import('./database/index.web')>,
  Covers<typeof import('./dateTimePicker'), typeof import('./dateTimePicker/index.web')>,
  Covers<typeof import('./device'), typeof import('./device/index.web')>,
  Covers<typeof import('./files'), typeof import('./files/index.web')>,
  Covers<typeof import('./imagePicker'), typeof import('./imagePicker/index.web')>,
  Covers<typeof import('./installer'), typeof import('./installer/index.web')>,
  Covers<typeof import('./keyboard'), typeof import('./keyboard/index.web')>,
  Covers<typeof import('./linking'), typeof import('./linking/index.web')>,
  Covers<typeof import('./locale'), typeof import('./locale/index.web')>,
  Covers<typeof import('./nativeModules'), typeof import('./nativeModules/index.web')>,
  Covers<typeof import('./network'), typeof import('./network/index.web')>,
  Covers<typeof import('./notifications'), typeof import('./notifications/index.web')>,
  Covers<typeof import('./offline'), typeof import('./offline/index.web')>,
  Covers<typeof import('./otaUpdates'), typeof import('./otaUpdates/index.web')>,
  Covers<typeof import('./permissions'), typeof import('./permissions/index.web')>,
  Covers<typeof import('./print'), typeof import('./print/index.web')>,
  Covers<typeof import('./random'), typeof import('./random/index.web')>,
  Covers<typeof import('./secureStore'), typeof import('./secureStore/index.web')>,
  Covers<typeof import('./share'), typeof import('./share/index.web')>,
  Covers<typeof import('./systemSettings'), typeof import('./systemSettings/index.web')>,
  Covers<typeof import('./timeZone'), typeof import('./timeZone/index.web')>,
];

type Covers<Phone, Browser extends Phone> = Browser;
