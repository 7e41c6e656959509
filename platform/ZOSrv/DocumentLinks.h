// What the sources of ZOxDocManager share: what a document refers to, and what is known of it while it is open.
#pragma once

#include "JAx/Result.h"
#include "ZOSrv/DocManager.h"
#include "tqu/Interface.h"
#include "tqu/Ref.h"

#include <filesystem>
#include <map>
#include <optional>
#include <set>

namespace zosrv {

std::filesystem::path Normal(const std::wstring& path); // without links and detours, so that a file has one name

// All that takes something from other documents, besides the components of an assembly: bodies, then parameters.
std::vector<KYxSourceLink*> LinksOf(const ZOxSceneDoc& document);
std::vector<ZOxSceneDoc*> SourcesOf(const ZOxSceneDoc& document); // which are open

// Each before those that show it: one that shows another assembly shows more than that.
void SortByContent(std::vector<ZOxSceneDoc*>& documents);

// What the document shows, or takes something from, may have got another file.
void FollowFiles(const ZOxSceneDoc& document);

struct DocumentRecord : QOxInterface, TQuInterface
{
    explicit DocumentRecord(ZOxSceneDoc& document);

    static DocumentRecord& Of(const ZOxSceneDoc& document);

    struct Keeper
    {
        uint64_t holder; // the serial number of a document; 0: none
        ZOxDocManager::EHold hold;
        std::weak_ptr<const void> life;

        bool IsAlive() const { return !life.expired(); }
    };
    std::vector<Keeper> keepers;
    bool wasShown = false; // by an assembly

    std::optional<uint32_t> change;               // the newest transaction when it changed last
    std::optional<std::set<std::wstring>> behind; // it couldn't follow, and what the user was told of it
    JAxResult obstacle;                           // why it can't follow the others as they are now
    std::set<std::wstring> unreadFiles;           // that it needs, and of which the user was told why

    struct RefusedState
    {
        uint32_t change;
        JAxResult reason;
    };
    std::map<std::wstring, RefusedState> refusedStates; // that can't be computed, as long as it stays as it is
};
} // namespace zosrv
