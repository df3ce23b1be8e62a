#pragma once
// The two sides of a tennis duel. Each is kept as one text among the player's values.
#include <memory>

#include "activities/race/RacePace.h"
#include "core/Encoding.h"
#include "engine/base/Guard.h"

namespace events {

using namespace activities;

struct TennisDuelSelfData : RaceSelfData {
  storage::StorageField<int> Score{this, "Score", 1};
};

struct TennisDuelRobotBaseInfo : storage::Record {
  storage::StorageField<std::string> Name{this, "Name", 1};
  storage::StorageField<bool> IsVip{this, "IsVip", 2};
  storage::StorageField<int> Score{this, "Score", 3};
  storage::StorageField<int> LastUpdateTime{this, "LastUpdateTime", 4};
  storage::StorageField<int> HeadId{this, "HeadId", 5};
  storage::StorageField<int> FrameId{this, "FrameId", 6};
  storage::StorageField<int> NextStageTime{this, "NextStageTime", 7};  // when it gains next, and how much
  storage::StorageField<int> CurStageTime{this, "CurStageTime", 8};
  storage::StorageField<int> NextStageScore{this, "NextStageScore", 9};
  storage::StorageField<int> CurrentLevel{this, "CurrentLevel", 10};  // that it pretends to play
  storage::StorageList<int> RobotRefreshTimeRange{this, "RobotRefreshTimeRange", 11};
  storage::StorageList<int> RobotRefreshScoreRange{this, "RobotRefreshScoreRange", 12};
  storage::StorageList<float> RobotRefreshScoreScale{this, "RobotRefreshScoreScale", 13};
  storage::StorageField<int> BadgeId{this, "BadgeId", 14};
  storage::StorageField<int> NameStyleId{this, "NameStyleId", 15};
  int GetNameStyleId() const;
};

// Reads a side when it is first asked for, or when another text has taken its place.
template <class TSide>
class DuelSide {
 public:
  template <class Text>
  TSide& Read(const Text& text) const {
    if (m_side && m_text == text.Get()) return *m_side;
    m_text = text;
    m_side = std::make_unique<TSide>();
    engine::Guarded("tennis duel",
                    [this] { m_side->Decode(core::Base64Decode(m_text), storage::Form::Stored); });
    return *m_side;
  }
  template <class Text>
  void Write(Text& text) {
    if (!m_side) return;  // nobody has asked for it since the start, so it hasn't changed
    std::string bytes;
    m_side->Encode(bytes, storage::Form::Cloud);
    text = m_text = core::Base64Encode(bytes);
  }

 private:
  mutable std::unique_ptr<TSide> m_side;
  mutable std::string m_text;
};

}  // namespace events
