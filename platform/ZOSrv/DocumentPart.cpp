/*
 * Keeps a list of the registered parts and passes each event of a document on to them in the order
 * of their registration. A part enters the list in its constructor and leaves it in its
 * destructor, and callbacks that it left empty are skipped.
 */
#include "ZOSrv/DocumentPart.h"

#include <algorithm>

namespace {
std::vector<const ZOxDocumentPart*>& AllDocumentParts()
{
    // Made at the first call, so static parts in other sources can register whatever the order in
    // which sources are initialized.
    static std::vector<const ZOxDocumentPart*>& all = *new std::vector<const ZOxDocumentPart*>; // outlives static ones
    return all;
}
} // namespace

ZOxDocumentPart::ZOxDocumentPart(Make make, Opened opened, Saved saved, MaySave maySave)
    : m_make(std::move(make)), m_opened(std::move(opened)), m_saved(std::move(saved)), m_maySave(std::move(maySave))
{
    AllDocumentParts().push_back(this);
}

ZOxDocumentPart::~ZOxDocumentPart()
{
    std::erase(AllDocumentParts(), this);
}

std::vector<std::unique_ptr<TQuInterfaceBase>> ZOxDocumentPart::MakeAll(ZOxSceneDoc& document)
{
    std::vector<std::unique_ptr<TQuInterfaceBase>> parts;
    for (const ZOxDocumentPart* each : AllDocumentParts())
        if (each->m_make)
            parts.push_back(each->m_make(document));
    return parts;
}

void ZOxDocumentPart::TellOpened(ZOxSceneDoc& document)
{
    for (const ZOxDocumentPart* each : AllDocumentParts())
        if (each->m_opened)
            each->m_opened(document);
}

void ZOxDocumentPart::TellSaved(const ZOxSceneDoc& document)
{
    for (const ZOxDocumentPart* each : AllDocumentParts())
        if (each->m_saved)
            each->m_saved(document);
}

bool ZOxDocumentPart::MayAllSave(const std::vector<ZOxSceneDoc*>& documents)
{
    // Stops at the first refusal, so parts after it aren't asked; a part without the callback
    // counts as consent.
    return std::ranges::all_of(AllDocumentParts(), [&](const ZOxDocumentPart* each) {
        return !each->m_maySave || each->m_maySave(documents);
    });
}
