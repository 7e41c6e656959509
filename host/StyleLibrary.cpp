/*
 * Provides a folder with standard styles, lights, environments and materials, and makes chosen
 * styles the active ones of a document. The constructor settles on a folder, points the global
 * managers to it, builds the standard styles in a database of its own and saves those whose names
 * the library doesn't have yet. The destructor takes the folder away from the managers again
 * before it deletes a temporary one. The Give functions are static: they find their style by
 * collection and name through the styles manager, not through a StyleLibrary object.
 */
#include "StyleLibrary.h"

#include "DefaultEnvironment.h"
#include "JAx/FolderOptions.h"
#include "KU/Document.h"
#include "KU/GlobalStylesManager.h"
#include "KU/LayerStyle.h"
#include "KU/LightingStyle.h"
#include "KU/Resources.h"
#include "KU/TavrineLib.h"
#include "MaterialLibraries.h"
#include "QiKy/MarkingStyle.h"
#include "QvSrv/Style/StyleRequests.h"
#include "Windows/System/Path.h"
#include "ZOSrv/IBLMgr.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/StandardStyle.h"
#include "Ze/SymbolStyles.h"
#include "Ze/TextStyle.h"
#include "tqu/Unrecorded.h"

#include <stdlib.h>
#include <unistd.h>

namespace {

constexpr wchar_t kStandard[] = L"Metric";   // of new drawings
constexpr wchar_t kModelStandard[] = L"ISO"; // of new parts and assemblies
constexpr wchar_t kPlain[] = L"Plain";       // one of each class
constexpr wchar_t kLights[] = L"Default Lights";
constexpr wchar_t kImageBased[] = L"Default IBL";

// The class decides the collection that the style goes to. AddStyle returns the base type, so the
// cast back to the same class is needed before the data can be set.
template <class Style>
TQuRef<ZOxStyle> Add(TQuDatabase& database, const wchar_t* name, const typename Style::Data& data)
{
    const TQuRef<ZOxStyle> style = KUxStylesManager::Of(database)
                                       .GetStylesCollection(Style::GetInternalStylesCollectionNameStatic())
                                       ->AddStyle(name);
    TQuRefCast<Style>(style)->SetData(data);
    return style;
}

KUxStyleLink LinkTo(const TQuRef<ZOxStyle>& style)
{
    return {style->GetCollectionName(), style->GetStyleName()};
}

// Other modules look for it by its internal name, whatever the user calls it.
TQuRef<ZOxStyle> AddLighting(TQuDatabase& database, const wchar_t* name, const ZOxLightingData& data)
{
    const TQuRef<ZOxStyle> style = Add<ZOxLightingStyle>(database, name, data);
    // For kLights this makes "1:Default Lights" with a line feed behind it.
    style->SetInternalName(L"1:" + std::wstring(name) + L"\n");
    return style;
}

// The document's own copy becomes the active style of its collection.
void Activate(ZOxSceneDoc& document, const char* collection, const wchar_t* name)
{
    // Lives until the function returns, so it covers the copying of the style as well as the
    // change of the default.
    const TQuUnrecorded opening; // no undo takes it away
    // If no style comes back, the document keeps the default that it has.
    if (const TQuRef<ZOxStyle> style =
            QVxStyleUtil::NeedStyle(KUxStylesManager::FindStyle(document.GetTQuDb(), {collection, name}), document))
        style->GetOwningCollection()->SetDefaultStyle(style);
}

// Empty when there is none.
std::filesystem::path MakeTemporaryFolder()
{
    // mkdtemp writes the name it has chosen over the six X, so it needs a string that can be
    // changed. It returns null on failure, which becomes the empty path here.
    std::string folder = (std::filesystem::temp_directory_path() / "styles-XXXXXX").string();
    return mkdtemp(folder.data()) ? folder : std::string();
}

// Those with which every library begins.
ZOxStyles MakeStyles(TQuDatabase& database)
{
    // The order matters: a link is made from the collection and name of an existing style, so text
    // and leader styles come before the symbols, the defaults and the standards that refer to
    // them.
    const TQuRef<ZOxStyle> visible = Add<KUxLayerStyle>(database, L"Visible", {.weight = 0.05}),
                           hidden =
                               Add<KUxLayerStyle>(database, L"Hidden", {.weight = 0.025, .lineType = EDashedPattern}),
                           note = Add<ZExTextStyle>(database, L"Note", {.size = 0.35}),
                           label = Add<ZExTextStyle>(database, L"Label", {.size = 0.5}),
                           leader = Add<ZExLeaderStyle>(database, kPlain, {});
    const KUxStyleLink usedText = LinkTo(note), usedLeader = LinkTo(leader);
    const ZOxStyles symbols = {
        Add<ZExIdStyle>(database, kPlain, {.isScaledToText = false, .textStyle = usedText, .leaderStyle = usedLeader}),
        Add<ZExEdgeSymbolStyle>(database, kPlain, {.textStyle = usedText, .leaderStyle = usedLeader}),
        Add<ZExTransitionSymbolStyle>(
            database, kPlain, {.leaderStyleEdge = usedLeader, .leaderStyleFace = usedLeader, .textStyle = usedText}),
        Add<ZExSurfaceTextureStyle>(database, kPlain, {.leaderStyle = usedLeader, .textStyle = usedText})};
    std::vector<KUxStyleLink> offered = {LinkTo(visible), LinkTo(hidden), usedText, usedLeader};
    std::ranges::transform(symbols, std::back_inserter(offered), LinkTo);
    const TQuRef<ZOxStyle> defaults = Add<KUxObjectDefaultsStyle>(database, kStandard,
                                                                  {{{.name = L"Notes",
                                                                     .internalName = "Notes",
                                                                     .category = 2 | 4, // all, and annotations
                                                                     .objectStyle = LinkTo(note),
                                                                     .layer = LinkTo(visible)}}});
    // Sizes are in centimetres. The weights 0.05 and 0.025 are those of the layers Visible and
    // Hidden, the heights 0.35 and 0.5 those of Note and Label, so a change above may need one
    // here.
    const ZExStandardData metric{.lineWeights = {0.018, 0.025, 0.035, 0.05, 0.07, 0.1},
                                 .textHeights = {0.18, 0.25, 0.35, 0.5, 0.7, 1},
                                 .objectDefaults = LinkTo(defaults),
                                 .styles = offered,
                                 .weldType = ZExStandardData::Iso};
    ZExStandardData din = metric, ansi = metric;
    din.basis = din.weldType = ZExStandardData::Din;
    ansi.basis = ansi.weldType = ZExStandardData::Ansi;
    // Copied only after ansi has its basis and weld type, which the inches are to have too.
    ZExStandardData inches = ansi;
    inches.lengthUnit = ZExUnitUtil::Inch;
    // Rounds each size to a multiple of 0.005 inch and stores it in centimetres again. A height of
    // 0.35 cm is 0.1378 inch, becomes 0.14 inch and is stored as 0.3556 cm. The smallest weight,
    // 0.018 cm, becomes 0.005 inch and so doesn't vanish.
    for (std::vector<double>* const sizes : {&inches.lineWeights, &inches.textHeights})
        std::ranges::for_each(*sizes, [](double& size) { size = std::round(size / 2.54 * 200) / 200 * 2.54; });
    const TQuRef<ZOxStyle> lights = AddLighting(database, kLights, {}),
                           imageBased = AddLighting(database, kImageBased,
                                                    {.isImageBased = true,
                                                     .imageSource = kDefaultEnvironment,
                                                     .shadowDirection = ZOxLightingData::FromEnvironment});
    ZOxStyles all = {
        visible, hidden, note, label, leader, defaults, lights, imageBased, Add<KYxMarkingStyle>(database, kPlain, {})};
    // Metric and ISO have the same data under two names, because new drawings ask for one and new
    // models for the other.
    const std::pair<const wchar_t*, const ZExStandardData*> standards[] = {
        {kStandard, &metric}, {L"ASME", &inches}, {L"ASME-mm", &ansi}, {L"DIN", &din}, {kModelStandard, &metric}};
    for (const auto& [name, data] : standards) {
        const TQuRef<ZOxStyle> dimensions = Add<ZExDimensionStyle>(
                                   database, name, {.textStyle = usedText, .lengthUnit = data->lengthUnit}),
                               welds = Add<ZExWeldStyle>(database, name, {});
        // A copy, because the data may serve several standards while the two links differ: each
        // standard refers to the dimension and weld styles that bear its own name.
        ZExStandardData standard = *data;
        standard.dimensionStyle = LinkTo(dimensions);
        standard.weldStyle = LinkTo(welds);
        all.insert(all.end(), {dimensions, welds, Add<ZExStandardStyle>(database, name, standard)});
    }
    all.insert(all.end(), symbols.begin(), symbols.end());
    return all;
}
} // namespace

// What is there already can be read from a folder that is protected.
static bool CanHoldLibrary(const std::filesystem::path& folder)
{
    // An existing folder is no error for create_directories. A folder that can't be written to is
    // accepted if it has contents, and refused if it is empty, since nothing could be read from it
    // or put there.
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    return !error && (access(folder.c_str(), W_OK) == 0 || !std::filesystem::is_empty(folder, error));
}

// m_isTemporary is computed from m_folder, because the parameter has been moved from by then. This
// relies on m_folder being declared first in the class.
StyleLibrary::StyleLibrary(std::filesystem::path folder) : m_folder(std::move(folder)), m_isTemporary(m_folder.empty())
{
    if (!m_isTemporary && !CanHoldLibrary(m_folder)) {
        m_isTemporary = true;
        // The message names the folder that was asked for, so it is posted before m_folder gets
        // the temporary one.
        JAxResult(MSG_KU_TEMPORARY_LIBRARY, {FromPath(m_folder)}).PostResult();
    }
    if (m_isTemporary)
        m_folder = MakeTemporaryFolder();
    if (m_folder.empty())
        return; // the application works without a library too
    KUxGlobalStylesManager::GetInstance().SetFolder(FromPath(m_folder));
    JAx::SetFolderOptions(JAx::StyleLibraryFolder, JAx::ReadWriteStyleLibrary);

    // From here on nothing is recorded for undo. The database lasts only as long as the
    // constructor, so the styles have to be saved before it ends.
    const TQuUnrecorded unrecorded;
    TQuDatabase database;
    ZOxStyles all = MakeStyles(database);
    // Compares collection and name, not contents. A standard style that the user has changed stays
    // changed, and one that he has deleted or renamed is added again at the next start. Where the
    // library lacks the whole collection, the new style is kept.
    std::erase_if(all, [](const TQuRef<ZOxStyle>& style) { // the user's stay as they are
        const auto known = KUxGlobalStylesManager::GetInstance().GetStylesCollection(style->GetCollectionName());
        return known && known->GetStyleByName(style->GetStyleName());
    });
    KUxGlobalStylesManager::GetInstance().SaveStyles(all);

    // The empty last part gives the path a separator at its end.
    const std::filesystem::path environments = m_folder / "Environments" / "";
    MakeDefaultEnvironment(environments);
    ZOxIBLMgr::SetDefaultFolder(FromPath(environments));
    MakeMaterialLibraries(m_folder);
}

StyleLibrary::~StyleLibrary()
{
    // The managers let go of the folder and the material libraries are unloaded before the files
    // are deleted.
    KUxGlobalStylesManager::GetInstance().SetFolder({});
    ZOxIBLMgr::SetDefaultFolder({});
    KUxTavrineLibManager::GetTavrineLibManager().SetObserver(nullptr);
    KUxTavrineLibManager::GetTavrineLibManager().UnloadLibs();
    // A destructor must not throw, so files that can't be deleted are left behind without a word.
    std::error_code ignored;
    if (m_isTemporary && !m_folder.empty())
        std::filesystem::remove_all(m_folder, ignored);
}

void StyleLibrary::GiveStandard(ZOxSceneDoc& document)
{
    // Drawings get Metric, other documents ISO. Both names must be among the standards that
    // MakeStyles adds.
    Activate(document, ZExStandardStyle::m_sStandardCollectionName,
             document.GetDocumentType() == QOxDocument::DrawingDocument ? kStandard : kModelStandard);
}

void StyleLibrary::GiveLights(ZOxSceneDoc& document)
{
    Activate(document, KUxStylesManager::c_LightingCollection, kLights);
}

void StyleLibrary::GiveMaterial(ZOxSceneDoc& document)
{
    Activate(document, KUxStylesManager::c_MaterialCollection, kNewPartMaterial);
}
