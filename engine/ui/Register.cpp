/*
 * Connects component names with their classes in one function, so that a registry can find the
 * interface's components by name. The final calls take no registry: they set up fading and
 * colouring for animations separately, by class and not by name.
 */
#include "engine/ui/Register.h"

#include "engine/animation/AnimatedValue.h"
#include "engine/assets/Registry.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/CanvasScaler.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Mask.h"
#include "engine/ui/canvas/RawImage.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/EventTrigger.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/RecyclingList.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Scrollbar.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/effects/Figure.h"
#include "engine/ui/effects/ParticleEmitter.h"
#include "engine/ui/input/EventSystem.h"
#include "engine/ui/input/GraphicRaycaster.h"
#include "engine/ui/input/InputModule.h"
#include "engine/ui/layout/AspectRatioFitter.h"
#include "engine/ui/layout/ContentSizeFitter.h"
#include "engine/ui/layout/GridLayout.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LinearLayout.h"

namespace Engine {

// Must run before a template that uses these names is loaded. The strings are part of the
// templates' format: a class may be renamed in code as long as its string stays, whereas a changed
// string leaves existing templates asking for a name that is not listed. A new component needs
// both its header above and a line here.
void RegisterUi(Registry& registry) {
    registry.Add<Canvas>("Canvas");
    registry.Add<CanvasScaler>("CanvasScaler");
    registry.Add<CanvasGroup>("CanvasGroup");
    registry.Add<Mask>("Mask");

    registry.Add<Image>("Image");
    registry.Add<RawImage>("RawImage");
    registry.Add<Text>("Text");
    registry.Add<ParticleEmitter>("ParticleEmitter");
    registry.Add<Figure>("Figure");

    registry.Add<HorizontalLayout>("HorizontalLayout");
    registry.Add<VerticalLayout>("VerticalLayout");
    registry.Add<GridLayout>("GridLayout");
    registry.Add<LayoutElement>("LayoutElement");
    registry.Add<ContentSizeFitter>("ContentSizeFitter");
    registry.Add<AspectRatioFitter>("AspectRatioFitter");

    registry.Add<EventSystem>("EventSystem");
    registry.Add<InputModule>("InputModule");
    registry.Add<GraphicRaycaster>("GraphicRaycaster");

    registry.Add<Button>("Button");
    registry.Add<Toggle>("Toggle");
    registry.Add<Slider>("Slider");
    registry.Add<Scrollbar>("Scrollbar");
    registry.Add<ScrollView>("ScrollView");
    registry.Add<RecyclingList>("RecyclingList");
    registry.Add<Dropdown>("Dropdown");
    registry.Add<InputField>("InputField");
    registry.Add<EventTrigger>("EventTrigger");

    // What animations written in files fade and colour.
    AnimateAlphaOf<CanvasGroup>();
    // `Graphic` is animated as a class of its own although it has no name in the list above. It
    // gets both alpha and colour, while `CanvasGroup` gets alpha alone, having no colour to
    // animate.
    AnimateAlphaOf<Graphic>();
    AnimateColorOf<Graphic>();
}

} // namespace Engine
