/**
 * Shows the back camera in a video element, and gives the track that controls it. Stop the track to let go of the
 * camera, or abort `signal`, which also does so while the camera is still starting.
 */
export async function showCamera(video: HTMLVideoElement, signal?: AbortSignal): Promise<MediaStreamTrack> {
  const stream = await navigator.mediaDevices.getUserMedia({
    video: { facingMode: 'environment', width: { ideal: 1920 }, height: { ideal: 1080 } },
  });
  const [track] = stream.getVideoTracks();
  signal?.addEventListener('abort', () => track.stop());
  try {
    signal?.throwIfAborted();
    video.muted = true;
    video.playsInline = true;
    video.srcObject = stream;
    // It fails when the element is taken off the page meanwhile.
    await video.play();
    return track;
  } catch (error) {
    track.stop();
    throw error;
  }
}
