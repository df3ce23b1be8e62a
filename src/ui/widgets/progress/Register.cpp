/*
 * Makes the progress windows and components known to the program through two constants, each
 * handing core::Registration a function that fills a list. Windows are entered by type alone,
 * components by type and name.
 */
#include "core/Register.h"
#include "ui/core/WindowList.h"
#include "ui/widgets/progress/CommonActivityClock.h"
#include "ui/widgets/progress/GUICircleProgress.h"
#include "ui/widgets/progress/GUICurveHeadProgress.h"
#include "ui/widgets/progress/GUIFillProgressBar.h"
#include "ui/widgets/progress/GUIProgress.h"
#include "ui/widgets/progress/GUISimpleProgressBar.h"
#include "ui/widgets/progress/GUISliceProgressBar.h"
#include "ui/widgets/progress/GUIUnevenProgressBar.h"
#include "ui/widgets/progress/ProgressBar.h"
#include "ui/widgets/progress/ProgressTrackMesh.h"

namespace ui {

// Being const, these names are local to the file, so another file in this namespace can have an
// s_components of its own.
const core::Registration<WindowList> s_windows([](WindowList& windows) {
  windows.AddItem<CommonActivityClock>();
  windows.AddItem<GUICurveHeadProgress>();
});

// Templates name a component by this string, as the example in ProgressTrackMesh.h does, so a
// changed string must be changed there too.
const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<CircleProgressBarHeadFollewer>("CircleProgressBarHeadFollewer");
  components.Add<GUICircleProgress>("GUICircleProgress");
  components.Add<GUIFillProgressBar>("GUIFillProgressBar");
  components.Add<GUIProgress>("GUIProgress");
  components.Add<GUISimpleProgressBar>("GUISimpleProgressBar");
  components.Add<GUISliceProgressBar>("GUISliceProgressBar");
  components.Add<GUIUnevenProgressBar>("GUIUnevenProgressBar");
  components.Add<ProgressBar>("ProgressBar");
  components.Add<ProgressTrackMesh>("ProgressTrackMesh");
});

}  // namespace ui
