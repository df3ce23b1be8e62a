/*
 * Gives the component classes of the interface the names by which templates ask for them, and
 * clears the state that input and layout keep outside of any component. The two functions don't
 * depend on each other. A new component has to be entered here before a template can use it;
 * Selectable itself gets no name, only the classes built on it.
 */
#include "engine/ui/Register.h"

#include "engine/content/Template.h"
#include "engine/draw/Camera.h"
#include "engine/input/GameInput.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/Row.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextGraphic.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/VideoPlayer.h"

namespace engine {

void RegisterInterface() {
  RegisterComponent<Button>("Button");
  RegisterComponent<Canvas>("Canvas");
  RegisterComponent<CanvasGroup>("CanvasGroup");
  RegisterComponent<FitContent>("FitContent");
  RegisterComponent<GraphicRaycaster>("GraphicRaycaster");
  RegisterComponent<GridLayout>("GridLayout");
  RegisterComponent<HorizontalLayout>("HorizontalLayout");
  RegisterComponent<Image>("Image");
  RegisterComponent<InputField>("InputField");
  RegisterComponent<InvisibleGraphic>("InvisibleGraphic");
  RegisterComponent<LayoutElement>("LayoutElement");
  RegisterComponent<RawImage>("RawImage");
  RegisterComponent<RectMask>("RectMask");
  RegisterComponent<RectTransform>("RectTransform");
  RegisterComponent<Row>("Row");
  RegisterComponent<ScrollRect>("ScrollRect");
  RegisterComponent<Slider>("Slider");
  // The one name that differs from its class: templates write "Text" for a TextGraphic.
  RegisterComponent<TextGraphic>("Text");
  RegisterComponent<Toggle>("Toggle");
  RegisterComponent<ToggleGroup>("ToggleGroup");
  RegisterComponent<VerticalLayout>("VerticalLayout");
  RegisterComponent<VideoPlayer>("VideoPlayer");
}

// Touches neither the names registered above nor any component.
void ResetInterface() {
  GameInput::Reset();
  Layout::Reset();
}

}  // namespace engine
