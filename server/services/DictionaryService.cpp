/*
 * Looks up the definitions of a batch of words in one language, within limits on their number and
 * length.
 */
#include "server/services/Services.h"

#include "Lexmoor/Rpc/dictionary_service.pb.h"

namespace Server {
namespace {

using Definitions = lexmoor::rpc::Dictionary;

constexpr int kMostWords = 500;
// In bytes, so fewer letters fit where one takes several.
constexpr size_t kLongestWord = 64;

Definitions::Response DefineWords(Backend& backend, const Caller&, const Definitions::Request& request) {
    Require(request.words_size() <= kMostWords, "Too many words.");
    Definitions::Response response;
    for (const std::string& word : request.words()) {
        Require(word.size() <= kLongestWord, "A word is too long.");
        // A word without a definition is left out of the map instead of failing the request.
        if (std::string definition = backend.Dictionaries.Define(request.language(), word); !definition.empty())
            (*response.mutable_definitions())[word] = std::move(definition);
    }
    return response;
}

} // namespace

void AddDictionaryService(Router& router, Database&) {
    router.Add("/lexmoor.rpc.DictionaryService/DefineWords", DefineWords);
}

} // namespace Server
