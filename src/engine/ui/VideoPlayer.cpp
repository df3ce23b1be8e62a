/*
 * Plays a film by its own clock. Run has each picture read on the pool and waits until m_seconds
 * reaches its beginning, while OnFixed moves that clock on. Play stops the former run before it
 * looks for the new film.
 */
#include "engine/ui/VideoPlayer.h"

#include "engine/loop/Time.h"

namespace engine {

void VideoPlayer::OnEnabled() {
  if (!film.empty()) Play(film);
}

bool VideoPlayer::Play(const std::string& name) {
  Stop();
  Asset<Film> found = Load<Film>(name);
  if (!found) return false;
  Run(std::move(found), m_playing.Token()).Start();
  return true;
}

void VideoPlayer::Stop() {
  m_playing.Cancel();
  m_isStarted = m_isPaused = false;
  m_seconds = m_readUntil = 0;
  if (m_image) m_image->SetEnabled(false);
}

void VideoPlayer::OnFixed() {
  // At double speed twice as many steps run, so each counts half. The clock can't pass the end of
  // what is read, which is how it waits for a late picture.
  if (IsPlaying()) m_seconds = std::min(m_seconds + Time::StepLength() / Time::Scale(), m_readUntil);
}

void VideoPlayer::Show(Picture picture) {
  if (!m_image) m_image = GetNode().Get<RawImage>();
  if (!m_image) return;
  m_image->texture = Texture::Create(std::move(picture), Texture::Filter::Linear);
  m_image->SetEnabled(true);
}

Task<> VideoPlayer::Run(Asset<Film> film, CancelToken) {
  do {
    const auto reader = std::make_shared<Film::Reader>(film);
    for (;;) {
      // Shares the reader, so a read still under way keeps it alive if the run is cancelled.
      const auto read = [reader] { return reader->Next(); };
      std::optional<Film::Frame> frame = co_await OnPool(read);
      if (!frame) break;
      // Raised before the wait below, as the clock couldn't reach this picture otherwise.
      m_readUntil = frame->end;
      const auto isDue = [this, begin = frame->begin] { return m_seconds >= begin; };
      if (!isDue()) co_await Until(isDue);
      Show(std::move(frame->picture));
      if (!std::exchange(m_isStarted, true) && OnStarted) OnStarted();
    }
    // A damaged film ends early.
    const auto isOver = [this] { return m_isStarted && m_seconds >= m_readUntil; };
    if (!isOver()) co_await Until(isOver);
    if (loop) m_seconds = m_readUntil = 0;
  } while (loop);
  // Ends IsPlaying, but leaves the last picture in view.
  m_isPaused = true;
  if (OnEnded) OnEnded();
}

}  // namespace engine
