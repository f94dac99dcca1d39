export { PermissionsSetupScreen as default } from '@/shell/permissions/PermissionsSetupScreen';
