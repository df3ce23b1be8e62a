#pragma once
// A member that tells whether the player was taught something, or the last step of it. He knows it on all of his phones,
// whichever game goes on there: see net/cloud/Lessons.h.
//
//   storage::Lesson<bool> isGuideShowed{this, "isGuideShowed", 10};
#include "storage/StorageField.h"

namespace storage {

class ILesson {
 public:
  virtual int Step() const = 0;  // 0: nothing yet
  virtual void Reach(int step) = 0;

 protected:
  ~ILesson() = default;
};

template <class T>
class Lesson : public StorageField<T>, public ILesson {
 public:
  using StorageField<T>::StorageField;
  using StorageField<T>::operator=;
  int Step() const override { return int(this->Get()); }
  void Reach(int step) override { *this = T(step); }
};

}  // namespace storage
