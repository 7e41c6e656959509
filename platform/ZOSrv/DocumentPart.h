// What other libraries keep for each document as long as it exists, such as the interfaces by which modules ask about
// it. Whoever has such a thing registers it with a static object beside it, as with ZOxStepFollower.
#pragma once

#include "tqu/Interface.h"

#include <functional>
#include <memory>
#include <vector>

class ZOxSceneDoc;

class ZOxDocumentPart
{
public:
    using Make = std::function<std::unique_ptr<TQuInterfaceBase>(ZOxSceneDoc& document)>;
    using Opened = std::function<void(ZOxSceneDoc& document)>; // its file was read
    using Saved = std::function<void(const ZOxSceneDoc& document)>;
    // The user wants them to be saved, and may be asked something before. False keeps all of them from it.
    using MaySave = std::function<bool(const std::vector<ZOxSceneDoc*>& documents)>;

    explicit ZOxDocumentPart(Make make, Opened opened = {}, Saved saved = {}, MaySave maySave = {});
    ZOxDocumentPart(const ZOxDocumentPart&) = delete;
    ZOxDocumentPart& operator=(const ZOxDocumentPart&) = delete;
    ~ZOxDocumentPart();

    static std::vector<std::unique_ptr<TQuInterfaceBase>> MakeAll(ZOxSceneDoc& document);
    static void TellOpened(ZOxSceneDoc& document);
    static void TellSaved(const ZOxSceneDoc& document);
    static bool MayAllSave(const std::vector<ZOxSceneDoc*>& documents);

private:
    Make m_make;
    Opened m_opened;
    Saved m_saved;
    MaySave m_maySave;
};
