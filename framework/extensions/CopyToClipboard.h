#pragma once

#include "framework/Forward.h"

#include "engine/ui/canvas/Text.h"

namespace Brindle::EngineExtensions {

/// For a button that copies what a text says: `clicked: CopyToClipboard.Copy`.
class CopyToClipboard : public Component {
public:
    void DoCopyToClipBoard();
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Text> _textToCopy;
};

} // namespace Brindle::EngineExtensions
