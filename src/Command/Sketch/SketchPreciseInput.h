// Lets the user place the points of a sketch by typing while the mouse moves them: two coordinates, a coordinate and an
// angle, or a distance and an angle.
//
// Whatever is typed holds the point on a line or a circle in the plane of the sketch. The triad lies in the coordinates
// of the sketch, too.
#pragma once

#include "Command/Input/Points/PreciseInput.h"
#include "pkge232/Curves2d.h"

class QVxSketchPreciseInput : public QVxPreciseInput
{
public:
    enum InputType : int // the entries of the toolbar's list
    {
        XAndY = 0,
        XAndAngle = 1,
        YAndAngle = 2,
        DistanceAndAngle = 3,
    };
    using Curves = std::vector<std::unique_ptr<PkGeCurve2d>>;

    QVxSketchPreciseInput();

    // Whether the user wants the toolbar, also for the next command.
    static bool IsShowingCache() { return s_bShowMTB; }
    void OnSetVisible(bool visible); // by the user: the current state hears of it

    // Moves the point, which the mouse has placed, to where the typed values let it be, and shows the others. Adds the
    // curves that hold the point.
    void AdjustInput(PkGePoint2d& point, Curves& curves);

    bool HasValidX() const { return GetField(X).IsValid(); }
    unsigned RemainingDOF() const override;

    void OnInputType(InputType type);

    void SetPlane(EHotZone zone) override;
    bool IsShowing() const override { return s_bShowMTB && GetMiniToolbar(); }
    bool Is3d() const override { return false; }
    void AlignToPlane(const PkGeMatrix3d&) override {} // points lie in the plane of the sketch

    // --- For other modules
    void OnChangeX() { OnChange(X); }
    void OnChangeY() { OnChange(Y); }
    void OnChangeDistance() { OnChange(Length); }
    void OnChangeAngle() { OnChange(Turn); }
    static bool SetShowingCache(bool show) { return s_bShowMTB = show; }
    bool HasValidY() const { return GetField(Y).IsValid(); }
    bool HasValidDistance() const { return GetField(Length).IsValid(); }
    bool HasValidAngle() const { return GetField(Turn).IsValid(); }

protected:
    void PrepareToolbar() override;
    void ResetInputs() override;
    void OnClicked(const std::wstring& item) override;
    void OnClosed() override { OnSetVisible(false); }
    bool IsUsable(size_t field) const override;

private:
    enum EField : size_t
    {
        X,
        Y,
        Length,
        Turn, // from the X axis, counterclockwise
        FieldCount
    };
    static std::array<EField, 2> GetFieldsOf(InputType type);

    struct Frame
    {
        PkGePoint2d origin;
        double angle;

        PkGeVector2d GetDirection(double turn) const { return {std::cos(turn + angle), std::sin(turn + angle)}; }
    };
    Frame GetFrame() const;
    std::unique_ptr<PkGeCurve2d> MakeCurve(EField field, const Frame& frame) const;

    void ShowPoint(const PkGePoint2d& point, const Frame& frame);

    static bool s_bShowMTB;
    static InputType s_inputType; // of the next command too
};
