#pragma once
// Plays the flows of its template by name; see TweenGraph.h.
//
//   graph->SetPropertyValue("End", counter);
//   graph->Play("fly", [this] { counter->Bump(); });
#include <map>
#include <memory>

#include "engine/base/Handler.h"
#include "engine/motion/TweenGraph.h"

namespace engine {

class TweenGraphView final : public Component {
 public:
  using Callback = std::function<void()>;
  std::vector<TweenFlow> flows;
  FIELDS(flows)

  // False when there is no such flow, or while it plays. Played again, everything goes back to where it
  // stood, but for steps that were given other values since: those go on from where things are. Who waits is
  // called once, also when a target is destroyed on the way, and never after this component has gone.
  bool Play(std::string_view tweenId, Callback callBack = {});
  bool IsPlaying(std::string_view tweenId, bool includeInfiniteLoop = false) const;

  float GetTimeScale(std::string_view tweenId = {}) const;

  HandlerList<std::string, std::string> OnEvent;  // a flow came to an event: its name and parameter

  // By the name that the template gives to values. False when none of this type has it.
  bool SetPropertyValue(std::string_view name, Ref<Node> value);
  bool SetPropertyValue(std::string_view name, Ref<PathCreator> value);
  bool SetPropertyValue(std::string_view name, Vec3 value);
  bool SetPropertyValue(std::string_view name, float value);
  template <class T>
  T GetPropertyValue(std::string_view name) const;  // of one of these types; its default when there is none

  void OnStarted() override;
  ~TweenGraphView() override;

  // --- the game doesn't call these yet ---
  // False when it was never played.
  bool IsPause(std::string_view tweenId) const;
  bool Pause(std::string_view tweenId);
  bool Resume(std::string_view tweenId);
  bool Finish(std::string_view tweenId);  // at once, with all that comes after
  bool Rewind(std::string_view tweenId);
  void Rewind();                           // all
  void Refresh(std::string_view tweenId);  // the next Play goes on from where things are
  void Refresh();
  void SetTimeScale(float timeScale);  // of all that have none of their own
  void SetTimeScale(float timeScale, std::string_view tweenId);

 private:
  class Run;
  Run* Find(std::string_view tweenId) const;
  template <class T>
  bool SetValue(std::string_view name, const T& value);

  std::map<std::string, std::shared_ptr<Run>, std::less<>> m_runs;  // the last one of each flow
  std::map<std::string, float, std::less<>> m_timeScales;
  float m_timeScale = 1;
};

}  // namespace engine
