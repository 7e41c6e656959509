/*
 * Checks a mixed set of helpers: blocks of component names passed between windows, pictures for
 * shared items and bills of materials, thumbnails, the state of a frame, the search for a browser
 * view and the list of parameters. The tests share a workbench with one part and add scene or
 * browser views where they need them. Some of the helpers hand out a block, consume a stored
 * picture or move the camera for a while, so the tests also check what is left after a call.
 */
#include "Util/Util.h"

#include "BoxScene.h"
#include "LoadedLibrary.h"
#include "MFC/ImageList.h"
#include "Pravik/ComboBoxEx.h"
#include "QE/DocManager.h"
#include "Util/FrameState.h"
#include "VO/SceneView.h"
#include "Workbench.h"
#include "ZOUI/Browser/BrowserView.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"

#include <cstring>

namespace {

class UtilTest : public Workbench
{
protected:
    // Creates a view of the part inside the given window, which may be the main frame or one made
    // by a test.
    VOxSceneView* AddSceneView(CWnd* parent)
    {
        auto* scene = new VOxSceneView(part);
        scene->Create({}, {}, WS_CHILD | WS_VISIBLE, {0, 0, 200, 100}, parent, 2);
        return scene;
    }
    ZOxBrowserView* AddBrowser(CWnd* parent)
    {
        auto* added = new ZOxBrowserView(part);
        added->Create({}, {}, WS_CHILD | WS_VISIBLE, {0, 0, 200, 300}, parent, 3);
        return added;
    }

    LoadedLibrary library;
};

// --- Names between windows

class Names
{
public:
    // Keeps the block for the length of a test and frees it at the end. The size is passed on
    // because the list contains null characters.
    Names(const std::wstring& names, const ZOxSceneDoc* document)
        : block(QVxUtil::XferComponentNames(names.data(), names.size(), document))
    {
    }
    ~Names() { GlobalFree(block); }

    const HGLOBAL block;
};

TEST_F(UtilTest, PassesNamesFromWindowToWindow)
{
    // Counted with the null after each name: 5, 9 and 2 characters. The length must be given, or
    // the text would end after "Bolt".
    const std::wstring list = std::wstring(L"Bolt\0Mutter ø\0\U0001F529\0", 16);
    const Names names(list, part);
    std::wstring name;
    // With kAllNames the result is the number of names, with an index the length of that name,
    // which is also copied out.
    EXPECT_EQ(QVxUtil::DragQueryFileEx(names.block, QVxUtil::kAllNames, name), 3u);
    EXPECT_EQ(QVxUtil::DragQueryFileEx(names.block, 1, name), 8u);
    EXPECT_EQ(name, L"Mutter ø");
    EXPECT_EQ(QVxUtil::DragQueryFileEx(names.block, 2, name), 1u);
    EXPECT_EQ(name, L"\U0001F529");
    // An index past the end gives 0 and clears the name, so nothing of the previous one remains.
    EXPECT_EQ(QVxUtil::DragQueryFileEx(names.block, 3, name), 0u);
    EXPECT_EQ(name, L"");

    // Other processes know the layout.
    const char* bytes = static_cast<char*>(GlobalLock(names.block));
    // The block begins like DROPFILES: first the offset of the names, then at byte 16 the flag for
    // wide characters.
    EXPECT_EQ(bytes[0], 40);
    EXPECT_EQ(bytes[16], 1);
    // Ten bytes are four letters and the null, in units of 16 bits, whatever the size of wchar_t
    // is.
    EXPECT_EQ(std::memcmp(bytes + 40, u"Bolt", 10), 0);

    EXPECT_TRUE(QVxUtil::XferFromSameDocument(names.block, part));
    // Without a document or without a block there is nothing to match, so the answer is no.
    EXPECT_FALSE(QVxUtil::XferFromSameDocument(names.block, nullptr));
    EXPECT_TRUE(QVxUtil::XferFromSameProcess(names.block));
    EXPECT_FALSE(QVxUtil::XferFromSameDocument(nullptr, part));
    EXPECT_FALSE(QVxUtil::XferFromSameProcess(nullptr));

    const Names none({}, part);
    // An empty list still makes a valid block, with no names to count.
    EXPECT_EQ(GlobalSize(none.block), 48u);
    EXPECT_EQ(QVxUtil::DragQueryFileEx(none.block, QVxUtil::kAllNames, name), 0u);
}

TEST_F(UtilTest, BearsBrokenBlocksOfNames)
{
    std::wstring name;
    EXPECT_EQ(QVxUtil::DragQueryFileEx(nullptr, QVxUtil::kAllNames, name), 0u);
    for (const size_t size : {0, 7, 41, 47}) { // cut off, without the final empty name
        const HGLOBAL block = GlobalAlloc(0, size);
        // A block of size 0 has no memory to fill. In the others the offset at the front is
        // nonsense too, and must not be followed.
        if (size)
            std::memset(GlobalLock(block), 'x', size);
        EXPECT_EQ(QVxUtil::DragQueryFileEx(block, QVxUtil::kAllNames, name), 0u);
        EXPECT_FALSE(QVxUtil::XferFromSameProcess(block));
        GlobalFree(block);
    }
}

// --- Pictures

TEST_F(UtilTest, MarksSharedItems)
{
    CBitmap source, mask, shared, sharedMask;
    source.Attach(CreateBitmapFromImage(Image(16, 16, PixelOf(RGB(10, 20, 30)))));
    // White in the mask means that the picture is transparent there.
    mask.Attach(CreateBitmapFromImage(Image(16, 16, 0xFFFFFFFF))); // transparent
    // Draws the sign into copies, in the lower left; the upper right corner keeps the pixels of
    // the source.
    QVxUtil::GetSharedBitmap(source, shared, &mask, &sharedMask, false);
    const Image &picture = HBITMAP(shared)->image, &transparency = HBITMAP(sharedMask)->image;
    EXPECT_EQ(picture.At(12, 3), PixelOf(RGB(10, 20, 30)));
    EXPECT_NE(picture.At(4, 12), PixelOf(RGB(10, 20, 30))) << "the sign";
    EXPECT_EQ(transparency.At(12, 3) & 0xFFFFFF, 0xFFFFFFu);
    // The mask has to turn black under the sign, or the sign would be invisible on a transparent
    // picture.
    EXPECT_EQ(transparency.At(4, 12) & 0xFFFFFF, 0u);

    CImageList images;
    images.Create(16, 16, ILC_MASK, 0, 1);
    QVxUtil::AddBitmapToImageList(images, UINT(QVxUtil::GetBOMResourceID(0)), RGB(255, 0, 255), true);
    // No bitmap has this id, so nothing is added and the count below stays at one.
    QVxUtil::AddBitmapToImageList(images, 1, 0, true);
    EXPECT_EQ(images.GetImageCount(), 1);

    EXPECT_NE(QVxUtil::GetGrayMenuCheck(), nullptr);
    // The picture is made once, and later calls return the same handle.
    EXPECT_EQ(QVxUtil::GetGrayMenuCheck(), QVxUtil::GetGrayMenuCheck());
}

TEST_F(UtilTest, OffersTheStructuresOfBillsOfMaterials)
{
    QojComboBoxEx combo;
    combo.Create(WS_CHILD | CBS_DROPDOWNLIST, {0, 0, 100, 100}, frame, 4);
    QVxUtil::InitBOMComboBox(&combo, 3);
    // Without a box the call does nothing.
    QVxUtil::InitBOMComboBox(nullptr, 3);
    EXPECT_EQ(combo.GetCount(), 5);
    EXPECT_EQ(combo.GetCurSel(), 3);
    EXPECT_EQ(combo.GetImageList()->GetImageCount(), 5);
    // The last entry stands for the rest: picture and overlay have the same index as the entry.
    COMBOBOXEXITEM last;
    last.iItem = 4;
    combo.GetItem(&last);
    EXPECT_EQ(last.iImage, 4);
    EXPECT_EQ(last.iOverlay, 4);
    // The kinds go from 0 to 4; past them there is neither a picture nor a text.
    EXPECT_EQ(QVxUtil::GetBOMResourceID(5), 0);
    EXPECT_EQ(QVxUtil::GetBOMString(5), L"");
}

// --- Views

bool ShowsABox(const Image& image) // by its dark edges
{
    // The mask keeps the top two bits of each colour, so a pixel counts as dark when red, green
    // and blue are all below 64.
    return std::ranges::any_of(image.pixels, [](uint32_t pixel) { return (pixel & 0xC0C0C0) == 0; });
}

TEST_F(UtilTest, DrawsThumbnails)
{
    const SIZE size{60, 40};
    EXPECT_TRUE(QVxUtil::GetPreviewThumbnail(part, size, QOX_CANONICAL_CURRENT).IsEmpty()) << "no scene view";
    view->DestroyWindow();
    VOxSceneView* scene = AddSceneView(frame);
    // Far from where the camera looks, so the box appears just in those thumbnails that turn the
    // camera to the model.
    part->GetSceneRoot()->AddChild(
        TQuNew<BoxNode>(part->GetTQuDb().TransientSegment(), PkGePoint3d{100, 0, 0}, PkGePoint3d{102, 2, 2}));
    const Image current = QVxUtil::GetPreviewThumbnail(part, size, QOX_CANONICAL_CURRENT);
    EXPECT_EQ(current.width, 60);
    EXPECT_EQ(current.height, 40);
    EXPECT_FALSE(ShowsABox(current)) << "the view looks elsewhere";
    // A copy for comparison: the canonical kinds move the camera to draw, and have to put it back.
    const JOxWorldCamera before = *scene->GetGraphicsContext()->GetCamera();
    for (const auto kind : {QOX_CANONICAL_ISOMETRIC, QOX_CANONICAL_STANDARD})
        EXPECT_TRUE(ShowsABox(QVxUtil::GetPreviewThumbnail(part, size, kind))) << kind;
    EXPECT_EQ(*scene->GetGraphicsContext()->GetCamera(), before);

    // A picture set beforehand is returned in its own size, not scaled to the one asked for. The
    // first request uses it up, and the second draws the scene again.
    part->SetPreviewThumbnail(Image(5, 5, 0xFF112233));
    EXPECT_EQ(QVxUtil::GetPreviewThumbnail(part, size, QOX_CANONICAL_CURRENT).width, 5);
    EXPECT_EQ(QVxUtil::GetPreviewThumbnail(part, size, QOX_CANONICAL_CURRENT).width, 60) << "only once";

    CLIPDATA file;
    EXPECT_TRUE(ZOxThumbnailGenerator::GetInstance()->Generate(part, {60, 40, QOX_CANONICAL_SAVED}, file));
    // Asking for the saved kind gives the same picture as the current view.
    EXPECT_EQ(Image::ReadPng(file.data).pixels, current.pixels);
}

TEST(ThumbnailGenerator, GoesWithTheLibrary)
{
    ZOxSceneDoc document(QOxDocument::PartDocument, L"Part");
    document.SetPreviewThumbnail(Image(5, 5, 0xFF112233));
    CLIPDATA file;
    // Asks for the instance anew on each call, since it depends on whether the library is loaded.
    const auto generate = [&] { return ZOxThumbnailGenerator::GetInstance()->Generate(&document, {5, 5}, file); };
    EXPECT_FALSE(generate());
    {
        const LoadedLibrary library;
        EXPECT_TRUE(generate());
        // The successful call used up the first picture. With a new one in place, the last failure
        // can come just from the unloaded library.
        document.SetPreviewThumbnail(Image(5, 5, 0xFF112233));
    }
    EXPECT_FALSE(generate());
}

TEST_F(UtilTest, KeepsWhatAFrameShows)
{
    QExDocManager browser(part->GetTQuDb());
    const auto folder = TQuNew<QExEntry>(part->GetTQuDb().TransientSegment(), L"Folder");
    folder->AddChild(TQuNew<QExEntry>(part->GetTQuDb().TransientSegment(), L"Item"));
    browser.GetRoot()->AddChild(folder);
    // The path names the entry independently of a view, so both browsers can be asked about it.
    const QExAbsPath path = folder->BuildPaths().front();

    // Makes a separate frame inside the main one, to which the test then adds its own views.
    const auto makeFrame = [&] {
        auto* sceneFrame = new ZOxSceneFrm;
        sceneFrame->CreateFrame({}, {0, 0, 300, 300}, WS_CHILD | WS_VISIBLE, frame);
        return sceneFrame;
    };
    ZOxSceneFrm *first = makeFrame(), *second = makeFrame();
    VOxSceneView *firstScene = AddSceneView(first), *secondScene = AddSceneView(second);
    ZOxBrowserView *firstBrowser = AddBrowser(first), *secondBrowser = AddBrowser(second);

    firstScene->SetViewType(VOxVisualStyle::Wireframe);
    firstScene->GetGraphicsContext()->GetCamera()->SetTarget({1, 2, 3});
    firstBrowser->ExpandItem(path, true);
    // Takes the state of the first frame when it is created; ApplyState() then transfers it to the
    // matching views of the second.
    QVxFrameState state(part, first);
    state.ApplyState(part, second);
    EXPECT_EQ(secondScene->GetViewType(), VOxVisualStyle::Wireframe);
    EXPECT_EQ(secondScene->GetGraphicsContext()->GetCamera()->GetTarget(), (PkGePoint3d{1, 2, 3}));
    EXPECT_TRUE(secondBrowser->IsExpanded(path));
}

TEST_F(UtilTest, FindsTheBrowserBesideTheActiveView)
{
    EXPECT_EQ(QVxUtil::FindActiveBrowserView(part), nullptr);
    ZOxBrowserView* browser = AddBrowser(frame);
    EXPECT_EQ(QVxUtil::FindActiveBrowserView(part), browser);
    ZOxSceneDoc* other = app.NewDocument(QOxDocument::PartDocument);
    // The active view belongs to the part, so the browser beside it isn't found for another
    // document.
    EXPECT_EQ(QVxUtil::FindActiveBrowserView(other), nullptr);
    frame->SetActiveView(browser);
    EXPECT_EQ(QVxUtil::FindActiveBrowserView(other), browser) << "the active view itself, whatever it shows";
}

// --- Parameters

TEST_F(UtilTest, ListsParameters)
{
    std::vector<std::wstring> names;
    // The output must stay empty here, without a crash for lack of a model.
    CollectParameterNames(part, {}, false, names);
    EXPECT_TRUE(names.empty()) << "a document without a model";

    const TQuRef<KYxPart> model = KYxPart::Create(part->GetTQuDb());
    ASSERT_TRUE(KYxSolidFeature::Create(model, {.dimensions = {L"1 cm", L"2 cm", L"3 cm"}}).IsOk());
    // The second dimension of the box gets a name; the other two keep their generated ones, d0 and
    // d2.
    ASSERT_TRUE(KYxParamUtil::GetAllParameters(model->GetFragment()).at(1)->Rename(L"width").IsOk());
    const auto list = [&](const ParameterNameFilter& filter, bool namedOnly) {
        // The vector is shared by the calls, so it's emptied before each of them.
        names.clear();
        CollectParameterNames(part, filter, namedOnly, names);
        return names;
    };
    using Names = std::vector<std::wstring>;
    EXPECT_EQ(list({}, false), (Names{L"d0", L"width", L"d2"}));
    // A generated name doesn't count as named, so d0 and d2 drop out.
    EXPECT_EQ(list({}, true), Names{L"width"});
    // The filter keeps the names for which it returns true.
    EXPECT_EQ(list([](const std::wstring& name) { return name != L"width"; }, false), (Names{L"d0", L"d2"}));
}

} // namespace
