// Text commands that draw debug geometry, and that have bodies meshed anew.
#include "JAxShared/TextCommand.h"
#include "KU/Document.h"
#include "QvSrv/Debug/DebugGeomRequests.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"

#include <cwchar>

// Takes all debug geometry out of a document that is about to be saved.
class QVxDebugGeomSaveDocumentObserver : public TQuObjectObserver
{
public:
    void Start() // the application may have come after this object, which lasts as long as the library
    {
        // Runs whenever geometry is added, and the check keeps it from registering a second time.
        // The mask asks for the notice that comes before saving, while the geometry can still be
        // taken out.
        if (!HasSubject())
            TQuNotifier::NotifyOnEventTo(KAxApp::Get(), *this,
                                         TQuEventMask(ZOxAppEvent::DocumentSaved) & kBeforeChange);
    }

    bool OnEvent(TQuEvent& event) override
    {
        // The event's code alone doesn't tell its type, so the cast has to succeed as well before
        // the event is used.
        const auto* appEvent = dynamic_cast<const ZOxAppEvent*>(&event);
        return event.GetCode() == ZOxAppEvent::DocumentSaved && appEvent && OnSaveDocument(*appEvent);
    }

private:
    static bool OnSaveDocument(const ZOxAppEvent& event)
    {
        // A notice that doesn't come before the saving gives null here, and nothing is removed.
        ZOxSceneDoc* document = event.IsPre() ? event.GetDocument() : nullptr;
        if (!document)
            return false;
        // An empty list of addresses stands for all debug nodes, as it does for the delete
        // command.
        MakeCounted<QVxDebugRemoveGeomRequest>(std::vector<std::wstring>())->Execute(document);
        document->UpdateAllViews();
        return false;
    }
};

// Handles the text command DebugGeom. The first parameter selects what happens: "color" sets the
// colour, "delete" removes nodes, and anything else is taken as geometry to add. The one static
// object serves all calls, so the colour and the observer last from one call to the next.
class QVxDebugGeomCmd : public JAxTextCommand
{
public:
    QVxDebugGeomCmd()
        : JAxTextCommand(
              L"DebugGeom",
              L"Debug geometry in active document\r\n"
              L"x y [z] for debug point\r\n"
              L" x1 y1 [z1] - x2 y2 [z2] for debug line [box] (to debug bounding box)\r\n"
              L"x y [z] rX [start_angle] [end angle] for debug circle (radius has 'r' before value; default start and "
              L"end angles are 0 and 2*PI)\r\n"
              L"input values can have xml format (A=\"value\", where A is x, y or z) or comma format (x,y,z or x, y, "
              L"z)\r\n"
              L"note: default z is 0.0\r\n"
              L"deleting nodes: delete [address] (without address deletes all debug nodes)\r\n"
              L"change geometry color: color R G B")
    {
    }

    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        // The document is checked before the parameters are looked at, so even setting the colour
        // needs an open document of a supported type.
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        if (!document)
            return L"No active document available!";
        switch (document->GetDocumentType()) {
        case QOxDocument::PartDocument:
        case QOxDocument::AssemblyDocument:
        case QOxDocument::DrawingDocument:
        case QOxDocument::PresentationDocument:
            break;
        default:
            return L"Unsupported document! (part, assembly, drawing and presentation are supported)";
        }
        if (parameters.Parameter(0) == L"color") {
            // Text that isn't a number reads as 0, as wcstod reports no error here.
            const auto read = [&](size_t index) {
                return float(std::wcstod(parameters.Parameter(index).c_str(), nullptr));
            };
            m_color = JOxColor(read(1), read(2), read(3), 1);
            return L"New color sets";
        }
        return parameters.Parameter(0) == L"delete" ? Delete(*document, parameters) : Add(*document, parameters);
    }

private:
    // A failure stands in the reply; nobody is asked to confirm it.
    static bool Process(ZOxSceneDoc& document, ZOxChangeRequest& request)
    {
        // The views are updated after a success only; the callers turn the result into their
        // reply.
        if (document.ProcessQueryRequest(request).IsError())
            return false;
        document.UpdateViews();
        return true;
    }

    static std::wstring Delete(ZOxSceneDoc& document, const JAxTextCommandParameters& parameters)
    {
        std::vector<std::wstring> addresses;
        // Starts at 1, as parameter 0 is the word "delete" itself. Without further parameters the
        // list stays empty, which stands for all debug nodes.
        for (size_t i = 1; i < parameters.Parameters(); ++i)
            addresses.push_back(parameters.Parameter(i));
        return Process(document, *MakeCounted<QVxDebugRemoveGeomRequest>(std::move(addresses)))
                   ? L"Delete debug nodes complete"
                   : L"Cannot remove debug geometry from active document!";
    }

    std::wstring Add(ZOxSceneDoc& document, const JAxTextCommandParameters& parameters)
    {
        std::vector<std::wstring> values;
        // Splits each parameter at its commas and drops empty pieces, so "1,2,3", "1, 2, 3" and "1
        // 2 3" all give the same three values. Words such as "box" are passed on unchanged for the
        // request to read.
        for (size_t i = 0; i < parameters.Parameters(); ++i) {
            const std::wstring& text = parameters.Parameter(i);
            // Where no comma is left, end is the length of the text, and the next start lies
            // beyond it and ends the loop. For "1,2" the pieces begin at 0 and 2, and then start
            // is 4, more than the length 3.
            for (size_t start = 0, end; start <= text.size(); start = end + 1) {
                end = std::min(text.find(L',', start), text.size());
                if (end > start)
                    values.push_back(text.substr(start, end - start));
            }
        }
        // Comes before the geometry is added, so that even what the first command draws is taken
        // out before the document is saved.
        m_saveObserver.Start();
        return Process(document, *MakeCounted<QVxDebugAddGeomRequest>(std::move(values), m_color))
                   ? L"Geometry added"
                   : L"Cannot add debug geometry to active document!";
    }

    QVxDebugGeomSaveDocumentObserver m_saveObserver;
    JOxColor m_color{1, 0, 1, 1}; // of what is drawn from now on
};
static QVxDebugGeomCmd s_debugGeomCommand;

// Handles the text command mfacet, which sets how much is meshed anew and has the active view do
// it. A valid call replies with the mode that is then in force.
class QVxManualRefacetingCmd : public JAxTextCommand
{
public:
    QVxManualRefacetingCmd() : JAxTextCommand(L"mfacet", L"Manually re-facet the body nodes") {}

    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        struct Mode
        {
            const wchar_t* name;
            bool allBodies, allFaces;
        };
        // Two flags hold three modes: "all" sets the first, "vbody" the second, and "vface"
        // neither. The reply at the end tests them in the same order.
        static constexpr Mode kModes[] = {{L"all", true, false}, {L"vbody", false, true}, {L"vface", false, false}};
        VOxDisplayPreferences& preferences = *VOxDisplayPreferences::GetDisplayPreferences();
        const std::wstring& option = parameters.Parameter(0);
        const auto* mode = std::ranges::find(kModes, option, &Mode::name);
        // A call without parameters is valid: it keeps the present mode and meshes anew. The word
        // "option" keeps the mode too, but just reports it.
        if (parameters.Parameters() > 1 ||
            (parameters.Parameters() == 1 && mode == std::end(kModes) && option != L"option"))
            return L"Usage: mfacet [{all|vbody|vface|option}]\r\n";
        // Both flags are written each time. Going from "all" to "vbody" must clear the first one,
        // or the reply would still name all bodies.
        if (mode != std::end(kModes)) {
            preferences.SetRefacetAllBodies(mode->allBodies);
            preferences.SetRefacetAllFaces(mode->allFaces);
        }
        VOxSceneView* view = VOxSceneUtil::GetActiveView();
        if (view && option != L"option") {
            // Nothing is meshed here. The flag is set before the view is invalidated, so that the
            // drawing this brings about finds it. Without an active view, just the preferences
            // change.
            view->GetGraphicsContext()->SetFlag(VOxGraphicsContext::Refacet, true);
            view->InvalidateView(ZOX_UPDATE_SCENE, false);
        }
        return std::wstring(L"ManualRefinement = ") + (preferences.GetRefacetAllBodies()  ? L"All bidies"
                                                       : preferences.GetRefacetAllFaces() ? L"Visible bidies"
                                                                                          : L"Visible faces");
    }
};
static QVxManualRefacetingCmd s_manualRefacetingCommand;
