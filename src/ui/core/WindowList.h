#pragma once
// All classes of windows and widgets by name: for tools and tests that open any of them, and for templates. A folder of
// the interface lists its own in Register.cpp:
//
//   const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
//     windows.Add<UICtrlShop>();
//     windows.AddItem<UIItemPack>();
//   });
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/content/Template.h"
#include "ui/core/GUIManager.h"

namespace ui {

class WindowList {
 public:
  static WindowList& All();

  template <class T>
  void Add() {  // with all its looks
    Add(WindowClass::LooksOf<T>());
  }
  // A widget of its own template, made by AddUIItem. Templates can name it.
  template <class T>
  static void AddItem() {
    static const std::string name = core::ShortTypeName(typeid(T));
    engine::RegisterComponent<T>(name.c_str());
  }

  const WindowClass* Find(std::string_view className) const;  // null for an unknown one, and for widgets
  std::vector<std::string> Names() const;                     // of the windows, sorted

 private:
  void Add(const std::vector<WindowClass>& looks);
  std::map<std::string, const WindowClass*, std::less<>> m_windows;
};

}  // namespace ui
