#pragma once
// What a part of the game asks of others, as an interface of its own. Who has the answers
// hands them in (core/Answers.h); until then, and for what isn't there yet, the interface itself gives them.
//
//   class LifeServices : public core::ServiceBase<LifeServices> {
//    public:
//     virtual bool HasLife() { return true; }
//   };
//   if (LifeServices::Current().HasLife()) ...
namespace core {

template <class T>
class ServiceBase {
 public:
  static T& Current() {
    static T plain;
    return s_current ? *s_current : plain;
  }
  static void SetCurrent(T* services) { s_current = services; }  // not owned; null for the plain answers
  virtual ~ServiceBase() = default;

 private:
  static inline T* s_current = nullptr;
};

}  // namespace core
