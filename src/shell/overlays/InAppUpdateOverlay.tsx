import { useKalvioStore } from '@/store/useKalvioStore';
import { UpdateDialog } from './update/UpdateDialog';
import { UpdatePill } from './update/UpdatePill';
import { useUpdateMotion } from './update/useUpdateMotion';

/** Follows the download of a new package above every screen: a dialog, or a pill while the dialog is closed. */
export function InAppUpdateOverlay() {
  const download = useKalvioStore((state) => state.apkDownload);
  const motion = useUpdateMotion(download);
  const { status, isBackgrounded, promptVisible } = download;
  const showsPill = (status === 'downloading' && isBackgrounded) || (status === 'ready' && !promptVisible);
  return (
    <>
      {showsPill && (
        <UpdatePill
          download={download}
          motion={motion}
          onPress={() => useKalvioStore.getState().expandApkDownloadModal()}
        />
      )}
      <UpdateDialog download={download} motion={motion} />
    </>
  );
}
