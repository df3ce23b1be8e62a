#pragma once
// What all events hear, with times of their own (ActivityManagerBase) or without:
//
//   class LevelStreakManager : public IActivity, public core::SingletonBase<LevelStreakManager> {
//     void OnLevelEnds(LevelEnd end) override;      // longer by one, or over
//
// with a line in the folder's Register.cpp: activities.Add<LevelStreakManager>(). Each is guarded: one that fails
// is logged, and the others still hear.

namespace activities {

enum class LevelEnd {
  Won,     // before its bonus
  Failed,  // no moves are left
  Stuck,   // nothing on the board can be moved: the same try goes on with a new one
  GivenUp,
  GameClosed,  // in its midst; found at the next start
};
constexpr bool IsLost(LevelEnd end) { return end != LevelEnd::Won && end != LevelEnd::Stuck; }

class IActivity {
 public:
  static constexpr int kAnyOrder = 100;

  virtual ~IActivity() = default;
  virtual void OnLevelBegins() {}  // its board is being prepared
  virtual void OnLevelEnds(LevelEnd) {}
  virtual int LevelOrder() const { return kAnyOrder; }  // those of a lower one hear first
};

}  // namespace activities
