#pragma once
// How smoothly a level runs, by the frames that were drawn: what stands still isn't, and a pause is no stutter.
// The first level of a day that runs slowly is reported.
#include <vector>

#include "core/SingletonBase.h"

namespace analytics {

class FPSAnalyzer : public core::SingletonBase<FPSAnalyzer> {
 public:
  void StartRecording();
  void OnUpdate();  // each frame while the level is played
  void StopRecording();
  void AddFrame(float seconds);

 private:
  friend class core::SingletonBase<FPSAnalyzer>;
  FPSAnalyzer() = default;
  static bool CanRecordToday();

  std::vector<float> fpsRecords;
  bool isRecording = false;
  float m_TimePassed = 0;
  int m_FrameCount = 0;
};

}  // namespace analytics
