#pragma once
// All classes of windows and widgets by name: for tools and tests that open any of them, and for those that
// have no drawn template yet. A folder of the interface lists its own in Register.cpp:
//
//   const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
//     windows.Add<UICtrlShop>();
//     windows.AddItem<UIItemPack>();
//   });
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/content/Template.h"
#include "ui/core/GUIManager.h"
#include "ui/core/Parts.h"
#include "ui/widgets/lists/IInfiniteScrollViewItem.h"

namespace ui {

class WindowList {
 public:
  static WindowList& All();

  template <class T>
  void Add() {  // with all its looks
    for (const WindowClass& look : WindowClass::LooksOf<T>()) {
      m_windows[look.name] = {&look, &MakeParts<typename T::ViewType>, false,
                              std::is_base_of_v<IInfiniteScrollViewItem, T>};
    }
  }
  // A widget of its own template, made by AddUIItem. Templates can name it.
  template <class T>
  void AddItem() {
    static const std::string name = core::ShortTypeName(typeid(T));
    engine::RegisterComponent<T>(name.c_str());
    m_windows[name] = {nullptr, &MakeParts<T>, true};
  }

  const WindowClass* Find(std::string_view className) const;  // null for an unknown one, and for widgets
  std::vector<std::string> Names() const;                     // of the windows, sorted
  // The parts that a window or widget of this name lists; null when there is none.
  std::unique_ptr<PartGroup> PartsOf(std::string_view name) const;
  bool IsItem(std::string_view name) const;
  bool IsCell(std::string_view name) const;  // of an endless list

 private:
  using PartsMaker = std::unique_ptr<PartGroup> (*)();
  struct Entry {
    const WindowClass* window = nullptr;
    PartsMaker makeParts = nullptr;
    bool isItem = false, isCell = false;
  };
  template <class T>
  static std::unique_ptr<PartGroup> MakeParts() {
    return std::make_unique<T>();
  }
  std::map<std::string, Entry, std::less<>> m_windows;
};

}  // namespace ui
