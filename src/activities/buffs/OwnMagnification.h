#pragma once

namespace activities {

// For an event that gets more from a level than the others, whatever buffs run.
class IOwnMagnification {
 public:
  virtual ~IOwnMagnification() = default;
  virtual int OwnMagnification() const = 0;  // of the next level
};

// For one to which hard levels bring more by a factor of their own, not by that of all others.
class IOwnHardLevels {
 public:
  virtual ~IOwnHardLevels() = default;
  virtual int HardLevelMagnification() const = 0;  // of the level that is chosen
};

}  // namespace activities
