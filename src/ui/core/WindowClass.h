#pragma once
// What has to be known of a window's class to open it. Most have one look; the windows of a level have one
// for each kind of level (level/windows/LevelKind.h), with a template of its own.
#include <span>
#include <string>
#include <vector>

#include "core/TypeName.h"
#include "ui/core/IUICtrlBase.h"

namespace ui {

struct WindowClass {
  std::string name;    // of its template, and by which it is found: "UICtrlGameHardLevel"
  std::string config;  // its row in UICtrlConfig, for all its looks: "UICtrlGame"
  std::unique_ptr<IUICtrlBase> (*construct)();
  std::unique_ptr<IUICtrlBase> Make() const;

  template <class T>
  static const WindowClass& Of() {  // with the look that it has now
    return LooksOf<T>()[T::Look()];
  }
  template <class T>
  static const std::vector<WindowClass>& LooksOf() {
    static const std::vector<WindowClass> looks = MakeLooks(
        typeid(T), T::Looks, []() -> std::unique_ptr<IUICtrlBase> { return std::make_unique<T>(); });
    return looks;
  }

 private:
  static std::vector<WindowClass> MakeLooks(const std::type_info& type,
                                            std::span<const std::string_view> looks,
                                            std::unique_ptr<IUICtrlBase> (*construct)());
};

}  // namespace ui
