#pragma once
// The game doesn't use this yet.
// A named state that parts of a window follow, each in its own way. Older windows are made with it; new ones
// use UIStateHandle.
//
//   "Controller": { "value": "locked" }
//   "ControlActive": { "selector": "", "ValueList": ["locked"] }      // on a node below
#include <string>
#include <vector>

#include "engine/base/Handler.h"
#include "engine/draw/Material.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/RectTransform.h"

namespace ui {

class ControlActive;

class Controller : public engine::Component {
 public:
  std::string value;
  std::vector<engine::Ref<ControlActive>> controlActives;  // told even while their nodes were never active
  FIELDS(value, controlActives)
  engine::HandlerList<std::string> OnChange;

  const std::string& Value() const { return value; }
  void Set(std::string v);
  void AddListener(engine::Handler<std::string> o);  // hears the current state at once
  void RemoveListener(engine::Handler<std::string> o) { OnChange.Remove(o); }
};

// What follows a controller from its first moment to its last.
class ControlBinding : public engine::Component {
 public:
  engine::Ref<Controller> selector;
  FIELDS(selector)
  virtual void Set(std::string value) = 0;
  void OnCreated() override;
  void OnDestroyed() override;
};

// Shown in some states.
class ControlActive : public ControlBinding {
 public:
  std::vector<std::string> ValueList;
  bool Inverse = false;           // shown in all others
  bool IsIgnoreCallBack = false;  // follows through controlActives only
  FIELDS_AND(ControlBinding, ValueList, Inverse, IsIgnoreCallBack)
  void Set(std::string value) override;
  void OnCreated() override;
};

// The others have a list of states, and beside it what each of them looks like.
class ControlColor : public ControlBinding {
 public:
  std::vector<std::string> Key;
  std::vector<engine::Color> Value;
  FIELDS_AND(ControlBinding, Key, Value)
  void Set(std::string value) override;
};

class ControlImage : public ControlBinding {
 public:
  std::vector<std::string> Key;
  std::vector<engine::Asset<engine::Sprite>> Value;
  bool nativeSize = false;
  FIELDS_AND(ControlBinding, Key, Value, nativeSize)
  void Set(std::string value) override;
};

class ControlImageMaterail : public ControlBinding {
 public:
  std::vector<std::string> Key;
  std::vector<engine::Asset<engine::Material>> Value;
  FIELDS_AND(ControlBinding, Key, Value)
  void Set(std::string value) override;
};

// Lies where another rectangle lies; the first fitting one counts.
class ControlTransform : public ControlBinding {
 public:
  std::vector<std::string> Key;
  std::vector<engine::Ref<engine::RectTransform>> Value;
  FIELDS_AND(ControlBinding, Key, Value)
  void Set(std::string value) override;
  static void CopyTransform(const engine::RectTransform& from, engine::RectTransform& to);
};

}  // namespace ui
