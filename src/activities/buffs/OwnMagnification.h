#pragma once

namespace activities {

// For an event that gets more from a level than the others, whatever buffs run.
class IOwnMagnification {
 public:
  virtual ~IOwnMagnification() = default;
  virtual int OwnMagnification() const = 0;  // of the next level
};

}  // namespace activities
