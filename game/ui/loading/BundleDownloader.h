#pragma once

// One asset out of the bundle that is named after it: "a.b" with "_png" lies in "a_b_png".
// What is in memory is reported inside the call. A new request, and the downloader's end, cancel the running one.

#include "game/Forward.h"

#include "engine/base/Asset.h"
#include "engine/base/Event.h"
#include "engine/base/Routine.h"

#include <memory>
#include <string>

namespace Lexmoor {

/// `BundleDownloader` without the asset's type.
class BundleRequest {
public:
    BundleRequest() = default;
    BundleRequest(const BundleRequest&) = delete;
    ~BundleRequest() { CancelDownload(); }

    void CancelDownload();

protected:
    using AssetCallback = Callback<const std::shared_ptr<Asset>&>;

    void Start(const std::type_info& type, const std::string& path, const std::string& extension,
               AssetCallback onSuccess, Callback<> onError, bool local);
    static void Register(const std::string& path, const std::string& extension, int version);

private:
    RoutineHandle _currentCor;
};

template <class T>
class BundleDownloader : public BundleRequest {
public:
    using OnSuccess = Callback<const std::shared_ptr<T>&>;

    BundleDownloader() = default;
    BundleDownloader(const std::string& path, const std::string& extension, OnSuccess onSuccess, Callback<> onError,
                     bool local = false) {
        DownloadBundle(path, extension, std::move(onSuccess), std::move(onError), local);
    }

    /// `local` takes only what is in memory.
    void DownloadBundle(const std::string& path, const std::string& extension, OnSuccess onSuccess, Callback<> onError,
                        bool local = false) {
        Start(
            typeid(T), path, extension,
            [onSuccess](const std::shared_ptr<Asset>& asset) { onSuccess(std::dynamic_pointer_cast<T>(asset)); },
            std::move(onError), local);
    }
};

/// For a bundle of the server that no list names, but whose version the caller knows.
template <class T>
class BundleLocalLoader : public BundleDownloader<T> {
public:
    BundleLocalLoader(const std::string& path, int version, const std::string& extension,
                      typename BundleDownloader<T>::OnSuccess onSuccess, Callback<> onError) {
        this->Register(path, extension, version);
        this->DownloadBundle(path, extension, std::move(onSuccess), std::move(onError));
    }
};

} // namespace Lexmoor
