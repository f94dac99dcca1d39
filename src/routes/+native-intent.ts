export { routeSystemLink as redirectSystemPath } from '@/shell/links/systemLinks';
