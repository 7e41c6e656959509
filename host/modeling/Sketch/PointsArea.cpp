// Points of a workbook, in the sketch that is edited.
#include "Command/Document/Points/ImportExcelPointsDlg.h"
#include "JAxShared/TextCommand.h"
#include "QvSrv/Document/Resources.h"
#include "Sketch/Resources.h"
#include "Util/ImportExcelPointsUtil.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/Spline2.h"
#include "ky/Sketch3d/Sketch3d.h"

namespace {

// Puts the places into a flat sketch or a space sketch, whichever m_sketch turns out to be. Both
// branches take the same steps: a point for each place, then repeated ones out of the list, then a
// spline, lines or nothing between them.
class ImportPointsRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(ImportPointsRequest)

public:
    // The defaults are for DECLARE_DYNCREATE; ExchangeArguments fills such a request.
    explicit ImportPointsRequest(const TQuRef<KYxFeature>& sketch = {}, std::vector<PkGePoint3d> places = {},
                                 QVxPointImport::EImportOption option = QVxPointImport::Points)
        : ZOxChangeRequest(MSG_IMPORTED_POINTS, TQU_CHANGES_MODEL), m_sketch(sketch), m_places(std::move(places)),
          m_option(option)
    {
    }

    JAxResult _Execute(ZOxSceneDoc*) override
    {
        // A flat sketch takes x and y and drops z.
        if (const auto inPlane = TQuRefCast<KYxPlanarSketch>(m_sketch)) {
            std::vector<TQuRef<KYxPoint2>> points;
            // The list grows in step with m_places, one entry for each place, even where an entry
            // is the first point again. RemoveRepeated depends on that.
            for (const PkGePoint3d& place : m_places)
                points.push_back(Closes(place, points.size()) ? points.front() : inPlane->NewPoint({place.x, place.y}));
            RemoveRepeated(points);
            // One point alone makes no spline; it stays in the sketch as a point.
            if (m_option == QVxPointImport::Spline && points.size() > 1)
                inPlane->NewGeometry<KYxSpline2>(L"Spline")->Define(points);
            JoinByLines(*inPlane, points);
        } else if (const auto inSpace = TQuRefCast<KYxSketch3d>(m_sketch)) {
            std::vector<TQuRef<KYxPoint3>> points;
            for (const PkGePoint3d& place : m_places)
                points.push_back(Closes(place, points.size()) ? points.front() : inSpace->NewPoint(place));
            RemoveRepeated(points);
            if (m_option == QVxPointImport::Spline && points.size() > 1)
                inSpace->NewSpline(points);
            JoinByLines(*inSpace, points);
        } else
            return JAxResult(MSG_QV_OBJECT_GONE);
        // The outcome of the update is that of the whole request.
        return KYxComponent::Of(*m_sketch)->Update();
    }

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override
    {
        arguments(L"Sketch", m_sketch);
        arguments(L"Option", m_option);
        // Each place becomes an argument of its own: number "2" gives the name "Place2".
        arguments.List(L"Place", m_places,
                       [&](PkGePoint3d& place, const std::wstring& number) { arguments(L"Place" + number, place); });
    }

private:
    // Lines that come back to where they began end there, in the same point.
    bool Closes(const PkGePoint3d& place, size_t before) const
    {
        // The places A, B, C, A make three points: at the fourth, three come before it and it
        // equals the first, so it gets the first point again. In A, B, A only two come before, and
        // the last A gets a new point. Short-circuiting keeps front() from an empty list.
        return m_option == QVxPointImport::Lines && before > 2 && place == m_places.front();
    }

    // Nothing joins a point with one that lies on it.
    void RemoveRepeated(auto& points) const
    {
        // Runs from the back, so that erasing does not shift the entries still to be compared.
        // With A, A, B the pair at i = 2 is equal and entry 1 goes, which leaves the first A and
        // B. Only the list gets shorter; the point itself stays in the sketch.
        for (size_t i = m_places.size(); i > 1; --i)
            if (m_places[i - 1] == m_places[i - 2])
                points.erase(points.begin() + ptrdiff_t(i - 1));
    }

    // The types are left open so that both kinds of sketch and point fit. A list of n entries
    // gives n - 1 lines: A, B, C, A gives three, the last back to the first point.
    void JoinByLines(auto& sketch, const auto& points) const
    {
        if (m_option == QVxPointImport::Lines)
            for (size_t i = 1; i < points.size(); ++i)
                sketch.NewLine(points[i - 1], points[i]);
    }

    TQuRef<KYxFeature> m_sketch;
    std::vector<PkGePoint3d> m_places; // in the sketch
    QVxPointImport::EImportOption m_option;
};

IMPLEMENT_CHANGE_REQUEST(ImportPointsRequest, ZOxChangeRequest, L"ImportPoints")

bool ReadPlaces(const std::wstring& file, bool isInSpace, std::vector<PkGePoint3d>& places)
{
    if (isInSpace)
        return QVxImportExcelPointsUtil::GetImportExcel3DPoints(file, places);
    // Flat points are read as pairs and get z = 0, so that the request needs one type of place
    // only. If reading fails, places is left as it was.
    std::vector<PkGePoint2d> inPlane;
    if (!QVxImportExcelPointsUtil::GetImportExcel2DPoints(file, inPlane))
        return false;
    for (const PkGePoint2d& place : inPlane)
        places.push_back({place.x, place.y, 0});
    return true;
}

class PointsCommand : public JAxTextCommand
{
public:
    PointsCommand()
        : JAxTextCommand(L"Points", L"Imports the points of a workbook into the sketch that is edited.\r\n"
                                    L"Usage: Points")
    {
    }

protected:
    // Finds the edited sketch, asks for a file, and leaves the change to ImportPointsRequest.
    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        ZOxSceneDoc* const document = KAxDocUtil::GetServerDocument(KAxDocUtil::GetActiveDocument());
        TQuRef<KYxFeature> sketch;
        using Context = ZOxSceneDoc::ECommandContext;
        // Either kind of sketch will do. Without a document no context is found, and the answer
        // below is given.
        for (const Context kind : {Context::Sketch, Context::Sketch3d})
            if (const auto context = document ? document->GetCommandContext(kind, true) : nullptr;
                context && context->IsActive())
                sketch = TQuRefCast<KYxFeature>(context->GetEditedObject());
        // Past this line document is not null either, since a sketch is found only through it.
        if (!sketch)
            return L"No sketch is edited.";
        QVxImportExcelPointsDlg dialog(L"Workbooks|*.xls;*.xlsx|");
        std::vector<PkGePoint3d> places;
        // The file is read only after OK. Cancelling, or a file that cannot be read, makes no
        // request and returns an empty text.
        if (dialog.DoModal() == IDOK && ReadPlaces(dialog.GetPathName(), bool(TQuRefCast<KYxSketch3d>(sketch)), places))
            document->ProcessChangeRequest(
                *MakeCounted<ImportPointsRequest>(sketch, std::move(places), dialog.GetImportOption()));
        return {};
    }
} s_pointsCommand;

} // namespace
