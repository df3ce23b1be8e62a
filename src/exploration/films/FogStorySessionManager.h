#pragma once
// Plays the films of the land, one at a time. One that is asked for while another plays comes after it, and none begins
// before the land is quiet. While one plays the land takes no taps, and its window is put away.
//
//   if (auto* films = FogStorySessionManager::Instance()) films->TryPlayTimeline("landing", [] { ... });
//
// Whatever a film shows is the player's before it begins (RevealWhatFilmsShow), and however it ends, all stands as if it
// had been watched.
#include <deque>
#include <functional>
#include <optional>

#include "engine/base/Fields.h"
#include "engine/loop/Task.h"
#include "engine/scene/Component.h"
#include "exploration/films/FilmRun.h"
#include "exploration/films/OldFilmPass.h"

namespace exploration {

enum class FogStoryPlayResult { Success, AlreadyPlaying, LoadingFailed };  // the second: it comes later

class FogStorySessionManager : public engine::Component {
 public:
  using Done = std::function<void()>;
  static constexpr float SkipSpeed = 4, LongestSkip = 7;  // seconds; then it jumps to its end

  engine::Ref<engine::Node> overlay;  // what colours the land
  FIELDS(overlay)

  static FogStorySessionManager* Instance();  // null while no land is shown
  static bool IsOneBusy() { return Instance() && Instance()->IsBusy(); }
  static void SkipFastForwardTimeline();  // the player's wish

  // `onComplete` is called once in any case, unless the player leaves the land.
  FogStoryPlayResult TryPlayTimeline(const std::string& name, Done onComplete = {});
  void FastForwardToEnd(float speed);

  bool IsBusy() const { return m_run || !m_next.empty(); }  // plays one, or is about to
  bool IsPlaying() const { return m_run != nullptr; }
  bool HasPlayed() const { return m_hasPlayed; }  // one on this visit
  bool IsSkipping() const { return m_run && m_run->isSkipped; }
  std::string CurrentPlayingTimelineName() const { return m_run ? m_run->film.Name : ""; }
  bool IsStillHidden(int itemId) const;  // a film that plays, or is about to, shows it later

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  struct Next {
    FogFilm film;
    Done onComplete;
  };
  engine::Task<> PlayAll(engine::CancelToken alive);
  void Begin();
  void Arrange();  // the film's steps on its line of time
  void Glide(const CameraMoveClip& clip);
  void Colour(const ScreenEffectClip& clip);
  bool IsOver() const;
  bool HasPlayedOut() const;  // and all its steps are done
  void End();
  void PutInterfaceAway(bool isAway);
  void GiveLandBack();

  std::deque<Next> m_next;
  FilmRunPtr m_run;
  bool m_isPlayingAll = false, m_hasPlayed = false;
  double m_skippedAt = 0;
  float m_timeScale = 1, m_cameraSize = 10;
  std::optional<OldFilmPass> m_oldFilm;
};

}  // namespace exploration
