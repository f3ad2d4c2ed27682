/*
 * Sets how the screen canvas scales, and adapts one property of shared font materials to the
 * interface language. The `AdaptiveFontMaterialManager` writes the value for the active language
 * into its materials when it is built and whenever language data is loaded. `FontMaterial::Set`
 * then raises `Changed`, and each subscribed `FontMaterialUser` copies the values that are set
 * into the style of its own text.
 */
#include "game/ui/startup/ScreenSettings.h"

#include "framework/dependency/Service.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/ui/screens/canvas/UIScreenManagerCanvas.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

Locale::ILocalizationManager& Texts() { return Service<Locale::ILocalizationManager>(); }

} // namespace

void GameUIInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // The container may keep the listener longer than this installer.
    container.Listen<UI::UIScreenManagerCanvas>().Then(
        [mode = _canvasScalerScreenMatchMode, match = _canvasScalerMatchWidthOrHeightValue,
         reference = _referenceDeviceResolution](auto&, UI::UIScreenManagerCanvas* canvas) {
            auto* scaler = canvas->Get<CanvasScaler>();
            scaler->SetMode(mode);
            scaler->SetMatch(match);
            scaler->SetReference(reference);
        });
}

void GameUIInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("referenceDeviceResolution", _referenceDeviceResolution);
    fields.Field("canvasScalerScreenMatchMode", _canvasScalerScreenMatchMode);
    fields.Field("canvasScalerMatchWidthOrHeightValue", _canvasScalerMatchWidthOrHeightValue);
    Installer::VisitFields(fields);
}

// The property's number is the index into an array of three, so a new property needs a larger
// array. As the value is a plain float, a property that was set once can't become unset again
// through this method.
void FontMaterial::Set(Property property, float value) {
    _values[static_cast<size_t>(property)] = value;
    Changed();
}

void FontMaterialUser::VisitFields(FieldVisitor& fields) { fields.Required("material", _material); }

void FontMaterialUser::OnCreate() {
    _material->Changed.Add(Bind<&FontMaterialUser::Apply>(this));
    // The event tells only of later changes, so values that the material already holds are applied
    // here.
    Apply();
}

void FontMaterialUser::Apply() {
    using enum FontMaterial::Property;
    auto* text = Get<Text>();
    if (!text)
        return;
    // Starts from the text's present style, so a property that the material leaves unset keeps its
    // value: if only the letter spacing is set, line spacing and outline width are written back
    // unchanged.
    TextStyle style = text->Style();
    style.lineSpacing = _material->Get(LineSpacing).value_or(style.lineSpacing);
    style.letterSpacing = _material->Get(LetterSpacing).value_or(style.letterSpacing);
    style.outline.width = _material->Get(OutlineWidth).value_or(style.outline.width);
    text->SetStyle(style);
}

void AdaptiveFontMaterialManager::Adaptation::VisitFields(FieldVisitor& fields) {
    fields.Required("material", Material);
    fields.Field("originalValue", OriginalValue);
    fields.Field("adaptedValue", AdaptedValue);
}

AdaptiveFontMaterialManager::AdaptiveFontMaterialManager(std::vector<std::string> languagesToAdaptFor,
                                                         std::vector<Adaptation> adaptations,
                                                         FontMaterial::Property propertyToAdapt)
    : _languages(std::move(languagesToAdaptFor)), _adaptations(std::move(adaptations)), _property(propertyToAdapt) {
    Texts().LanguageDataLoaded().Add([this](auto&&...) { UpdateMaterials(); });
    // The event covers later loads of language data, and this call covers the language that is
    // active now.
    UpdateMaterials();
}

void AdaptiveFontMaterialManager::UpdateMaterials() {
    // With an empty list no language is adapted, and the materials get their original values.
    const bool isAdapted = std::ranges::count(_languages, Texts().ActiveLanguage()) > 0;
    // A value is written in both cases, so leaving an adapted language puts the original value
    // back.
    for (const Adaptation& adaptation : _adaptations)
        adaptation.Material->Set(_property, isAdapted ? adaptation.AdaptedValue : adaptation.OriginalValue);
}

void AdaptiveFontMaterialManagerInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    // The manager gets copies of the lists, but the materials in them are shared, which is how its
    // changes reach the texts.
    container.Bind<AdaptiveFontMaterialManager>().ToMethodWithRequiredInstantResolution([this](auto&) {
        return std::make_unique<AdaptiveFontMaterialManager>(_languagesToAdaptFor, _adaptations, _propertyToAdapt);
    });
}

void AdaptiveFontMaterialManagerInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // Resolved for what the constructor does, which is to subscribe and set the materials. The
    // manager itself is not needed here.
    container.Resolve<AdaptiveFontMaterialManager>();
}

void AdaptiveFontMaterialManagerInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("languagesToAdaptFor", _languagesToAdaptFor);
    fields.Field("adaptations", _adaptations);
    fields.Field("propertyToAdapt", _propertyToAdapt);
    Installer::VisitFields(fields);
}

} // namespace Lexmoor
