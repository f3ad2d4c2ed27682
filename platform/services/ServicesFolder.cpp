/*
 * Places the services' files below the persistent folder and writes them without passing on
 * standard exceptions, so a caller cannot tell that a write failed.
 */
#include "platform/services/ServicesFolder.h"

#include "engine/base/Application.h"
#include "engine/base/Exception.h"
#include "engine/base/Files.h"

namespace Engine {

std::filesystem::path ServicesFolder() { return Application::Current().persistentFolder / "services"; }

void TryWriteFile(const std::filesystem::path& file, std::string_view bytes) {
    try {
        WriteWholeFile(file, bytes);
    } catch (const std::exception&) {
    }
}

} // namespace Engine
