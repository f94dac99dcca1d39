/** Shows the back camera in a video element, and gives the track that controls it. Stop the track to let go of the camera. */
export async function showCamera(video: HTMLVideoElement): Promise<MediaStreamTrack> {
  const stream = await navigator.mediaDevices.getUserMedia({
    video: { facingMode: 'environment', width: { ideal: 1920 }, height: { ideal: 1080 } },
  });
  video.muted = true;
  video.playsInline = true;
  video.srcObject = stream;
  await video.play();
  return stream.getVideoTracks()[0];
}
