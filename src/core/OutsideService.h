#pragma once
// Something foreign that the game uses: the phone, its store, a network that sells adverts. The phone's own layer
// hands it in before the game starts. All that it must do is pure, so that a gap doesn't compile; `None` answers where
// there isn't one:
//
//   class PhoneStore : public core::OutsideService<PhoneStore, class NoStore> {
//    public:
//     virtual void Disconnect() = 0;
//   };
//   class NoStore : public PhoneStore {
//    public:
//     void Disconnect() override {}
//   };
//   PhoneStore::SetCurrent(&store);
//   PhoneStore::Current().Disconnect();
namespace core {

template <class T, class None>
class OutsideService {
 public:
  static T& Current() {
    static None none;
    return s_current ? *s_current : none;
  }
  static void SetCurrent(T* service) { s_current = service; }  // not owned; null: there is none
  virtual ~OutsideService() = default;

 private:
  static inline T* s_current = nullptr;
};

}  // namespace core
