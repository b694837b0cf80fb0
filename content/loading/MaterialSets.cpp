// What each scene draws, as `tools/materials` has written it down: a line for each pass of a material, with its shader,
// the number of the pass and the keywords that are on.
#include "content/Offered.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "game/foundation/loading/MaterialWarmup.h"
#include "game/foundation/loading/SceneMaterialSet.h"

#include <fstream>
#include <sstream>

namespace content {

namespace {

namespace fs = std::filesystem;
using engine::Material;

std::vector<fs::path> Lists() {
    std::vector<fs::path> lists;
    std::error_code error;
    // With the error code, a folder that can't be opened gives an empty list instead of an
    // exception. The order of the files is up to the file system.
    for (const auto& file : fs::directory_iterator(engine::Files::Root() / "content/loading", error))
        if (file.path().extension() == ".txt") lists.push_back(file.path());
    return lists;
}

// The first line is the stamp, and every other one is shader, pass, keywords. "Model 0 MATTE" and
// "Model 2 MATTE" become one material with the mask 1 | 4 = 5.
std::shared_ptr<game::SceneMaterialSet> Read(const fs::path& list) {
    auto set = std::make_shared<game::SceneMaterialSet>();
    set->SceneName = list.stem();
    set->ScenePath = list;
    std::ifstream file(list);
    std::getline(file, set->BuildStamp);
    std::map<std::string, size_t> known;  // by shader and keywords
    for (std::string line; std::getline(file, line);) {
        std::istringstream words(line);
        std::string shader, keywords;
        int pass = 0;
        words >> shader >> pass;
        // Keeps the space in front, which parts shader and keywords in the key. The order of
        // keywords counts too: the same ones in another order make a second material.
        std::getline(words, keywords);
        if (!engine::Shader::Exists(shader)) {
            engine::Log::Warning(list.string(), ": there is no shader ", shader, " any more; run tools/materials");
            continue;
        }
        // The size before the push is the new material's index. For a known key emplace changes
        // nothing and hands back the old entry, so both lists stay parallel.
        const auto [place, isNew] = known.emplace(shader + keywords, set->Materials.size());
        if (isNew) {
            set->Materials.push_back(Material::Create(shader, shader + keywords));
            set->WarmPassMasks.push_back(0);
            std::istringstream each(keywords);
            for (std::string keyword; each >> keyword;)
                set->Materials.back()->SetKeyword(std::string_view(keyword), true);
        }
        // One bit a pass, so the number must be neither negative nor beyond the bits of an int.
        set->WarmPassMasks[place->second] |= 1 << pass;
    }
    return set;
}

std::shared_ptr<game::MaterialWarmupIndex> MakeIndex() {
    auto index = std::make_shared<game::MaterialWarmupIndex>();
    for (const fs::path& list : Lists()) {
        // Loads by the path that AreAdded registers below, so asking for the index reads every
        // list.
        const auto set =
            engine::Resources::Load<game::SceneMaterialSet>(game::MaterialWarmup::PathOf(list.stem().string()));
        // Stamps are compared as text; the greatest is the latest if they sort by time.
        index->BuildStamp = std::max(index->BuildStamp, set->BuildStamp);
        index->Scenes.push_back({set->SceneName, set->ScenePath, int(set->Materials.size())});
    }
    return index;
}

// Runs while the program's statics are set up and registers just the readers. The path is captured
// by value, because the loop's variable is gone when Read is called.
const bool AreAdded = [] {
    for (const fs::path& list : Lists())
        engine::Resources::Register(game::MaterialWarmup::PathOf(list.stem().string()), [list] { return Read(list); });
    engine::Resources::Register(game::MaterialWarmupIndex::ResourcePath, MakeIndex);
    return true;
}();

}  // namespace
}  // namespace content
