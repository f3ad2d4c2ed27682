#pragma once

// How the screens fit the device, and the letters the language.

#include "game/Forward.h"

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

#include "engine/base/Event.h"
#include "engine/ui/canvas/CanvasScaler.h"

namespace Lexmoor {

/// Sets up the canvas of the screen stack.
class GameUIInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    Vector2 _referenceDeviceResolution{1080, 1920};
    ScaleMode _canvasScalerScreenMatchMode = ScaleMode::Match;
    float _canvasScalerMatchWidthOrHeightValue = 0.5f;
};

/// A part of the look that many texts share. They follow it through a `FontMaterialUser`.
class FontMaterial : public DataAsset {
public:
    enum class Property { LineSpacing, LetterSpacing, OutlineWidth };

    /// None for a property that is each text's own.
    std::optional<float> Get(Property property) const { return _values[static_cast<size_t>(property)]; }
    void Set(Property property, float value);
    Event<> Changed;

private:
    std::array<std::optional<float>, 3> _values;
};
ENUM_NAMES(FontMaterial::Property, LineSpacing, LetterSpacing, OutlineWidth)

/// Beside a `Text`.
class FontMaterialUser : public Component {
public:
    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

private:
    void Apply();

    std::shared_ptr<FontMaterial> _material;
};

/// Gives a property of font materials one value in some interface languages and another in the rest.
class AdaptiveFontMaterialManager : public Object {
public:
    struct Adaptation {
        std::shared_ptr<FontMaterial> Material;
        float OriginalValue = 0;
        float AdaptedValue = 0;

        void VisitFields(FieldVisitor& fields);
    };

    AdaptiveFontMaterialManager(std::vector<std::string> languagesToAdaptFor, std::vector<Adaptation> adaptations,
                                FontMaterial::Property propertyToAdapt);
    void UpdateMaterials();

private:
    std::vector<std::string> _languages;
    std::vector<Adaptation> _adaptations;
    FontMaterial::Property _property;
};

class AdaptiveFontMaterialManagerInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    std::vector<std::string> _languagesToAdaptFor;
    std::vector<AdaptiveFontMaterialManager::Adaptation> _adaptations;
    FontMaterial::Property _propertyToAdapt = FontMaterial::Property::LineSpacing;
};

} // namespace Lexmoor
