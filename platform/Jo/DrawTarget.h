// What scene and commands draw on: a picture, a record for tests, or a target that changes something and passes it on.
#pragma once

#include "JOData/Color.h"
#include "JOData/LineStyle.h"
#include "JOData/Material.h"
#include "Jo/Camera.h"
#include "Windows/Types.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

struct JOxPlacedTexture;

// The corners of triangles are numbers of points, three for each, anticlockwise seen from outside. Without normals a
// triangle is flat.
struct JOxTriangles
{
    std::span<const PkGePoint3d> points;
    std::span<const PkGeVector3d> normals;
    std::span<const uint32_t> corners;
    const JOxPlacedTexture* texture = nullptr; // what they show instead of a colour; only the material's alpha counts
};

struct JOxTextStyle
{
    std::string font = "DejaVu Sans";
    double height = 13; // pixels
    bool isBold = false, isItalic = false;
    bool hasUprightSymbols = false; // among italic letters
};

// What things that lie behind each other do in line drawings.
enum class JOxHiding : uint8_t
{
    Plain,
    OnlyHides,    // of triangles: the background shows in their place
    OnlyOutlined, // of triangles: nothing shows but the outline of rounded surfaces
    OnlyHidden    // of lines: they show where triangles hide them
};

// How something is drawn.
struct JOxDrawState
{
    PkGeMatrix3d modelingMatrix;
    RECT viewport;                        // for the picture of the next camera; empty: the whole picture
    std::optional<JOxViewTransform> view; // of the camera; without one the scene's own is used
    JOxMaterial material;                 // of triangles
    bool isLit = true;                    // otherwise they have the plain colour
    bool hasBacks = true;                 // otherwise triangles are seen only from outside
    JOxColor outline{0, 0, 0, 0};         // of rounded surfaces; without alpha they have none
    JOxColor color{0, 0, 0, 1};           // of lines, markers and text
    JOxLineStyle lineStyle;
    int depthPriority = 0;        // wins over lower ones at equal depth
    bool isAlwaysVisible = false; // not hidden by what lies in front
    bool usesPolylineEffect = false;
    JOxHiding hiding = JOxHiding::Plain;
};

class JOxDrawTarget
{
public:
    virtual ~JOxDrawTarget() = default;

    // The state is saved by Push and comes back with Pop. The mask tells what the caller is about to change, the flags
    // what it wants to be special; saving everything serves them all.
    virtual void Push(uint32_t mask, uint32_t flags) = 0;
    virtual void Pop(int unused) = 0;
    virtual const JOxDrawState& GetState() const = 0;

    virtual void SetModelingMatrix(const PkGeMatrix3d& matrix) = 0;
    const PkGeMatrix3d& GetModelingMatrix() const { return GetState().modelingMatrix; }
    // What is drawn with a camera of its own lies over the scene. The viewport places the picture of the camera that is
    // set next; it cuts nothing off.
    virtual void SetCamera(const JOxCamera& camera) = 0;
    virtual void SetViewport(const RECT& viewport) = 0;
    RECT GetViewport() const;
    void SetDeviceCamera(double nearest, double farthest); // coordinates are pixels from now on
    virtual void SetMaterial(const JOxMaterial& material) = 0;
    virtual void SetLit(bool isLit) = 0;
    virtual void SetBacks(bool hasBacks) = 0;
    virtual void SetOutline(const JOxColor& color) = 0;
    virtual void SetColor(const JOxColor& color) = 0;
    virtual void SetLineStyle(const JOxLineStyle& style) = 0;
    virtual void SetDepthPriority(int priority) = 0;
    virtual int GetDepthPriority() const { return GetState().depthPriority; }
    virtual void SetAlwaysVisible(bool isAlwaysVisible) = 0;
    // Between 0, the front, and 1. The front half belongs to what nothing else may hide.
    void SetDepthRange(double nearest, double farthest) { SetAlwaysVisible(farthest < 0.5); }
    virtual void UsePolylineEffect(bool use) = 0;
    virtual void SetHiding(JOxHiding hiding) = 0;

    virtual void DrawTriangles(const JOxTriangles& triangles) = 0;
    virtual void DrawPolyline(std::span<const PkGePoint3d> points) = 0;
    virtual void DrawMarker(const PkGePoint3d& point, double pixels) = 0; // a filled circle of that diameter
    // The text's anchor is the lower left corner, moved by so many pixels.
    virtual void DrawText(const PkGePoint3d& anchor, double pixelsRight, double pixelsUp, std::wstring_view text,
                          const JOxTextStyle& style) = 0;

    // Draws triangles and lines that need nothing but the present state, and that stay as they are until the picture is
    // finished. A picture does so later, for many of them at once, each in a target of its own.
    virtual void DrawApart(const std::function<void(JOxDrawTarget&)>& draw) { draw(*this); }

    void DrawLine(const PkGePoint3d& start, const PkGePoint3d& end);
    void DrawCurve(const PkGeCurve3d& curve); // as smooth as it can be seen
    // Lies in the model like a face, along two unit vectors. Its height is a length.
    void DrawTextInModel(const PkGePoint3d& lowerLeft, const PkGeVector3d& right, const PkGeVector3d& up,
                         std::wstring_view text, const JOxTextStyle& style);
    void FillInModel(const std::vector<PkGePoint3d>& triangles); // three corners each, in the present colour

    // Of the whole picture.
    virtual double GetWidth() const = 0;
    virtual double GetHeight() const = 0;

    // Pixels and back, with the present camera. Model points lie in the modelling matrix, world points don't.
    virtual const JOxViewTransform& GetViewTransform() const = 0;
    PkGePoint3d WorldToDevice(const PkGePoint3d& world) const { return GetViewTransform().ToDevice(world); }
    PkGePoint3d DeviceToWorld(const PkGePoint3d& device) const { return GetViewTransform().ToWorld(device); }
    PkGePoint3d ModelToDevice(const PkGePoint3d& model) const { return WorldToDevice(GetModelingMatrix() * model); }
    PkGePoint3d DeviceToModel(const PkGePoint3d& device) const
    {
        return GetModelingMatrix().inverse() * DeviceToWorld(device);
    }
    double WorldToDevice(double length, double distance) const; // at that distance from the eye; 0: at the target
    double DeviceToWorld(double pixels, double distance) const;
    double DeviceToModel(double pixels, double distance) const;

private:
    void Fill(std::span<const PkGePoint3d> points, std::span<const uint32_t> corners);
};

// Keeps the state for targets that really draw.
class JOxStateDrawTarget : public JOxDrawTarget
{
public:
    void Push(uint32_t mask, uint32_t flags) override { m_states.push_back(m_states.back()); }
    void Pop(int unused) override;
    const JOxDrawState& GetState() const override { return m_states.back(); }
    const JOxViewTransform& GetViewTransform() const override
    {
        return GetState().view ? *GetState().view : GetSceneView();
    }

    void SetModelingMatrix(const PkGeMatrix3d& matrix) override { m_states.back().modelingMatrix = matrix; }
    void SetCamera(const JOxCamera& camera) override;
    void SetViewport(const RECT& viewport) override { m_states.back().viewport = viewport; }
    void SetMaterial(const JOxMaterial& material) override { m_states.back().material = material; }
    void SetLit(bool isLit) override { m_states.back().isLit = isLit; }
    void SetBacks(bool hasBacks) override { m_states.back().hasBacks = hasBacks; }
    void SetOutline(const JOxColor& color) override { m_states.back().outline = color; }
    void SetColor(const JOxColor& color) override { m_states.back().color = color; }
    void SetLineStyle(const JOxLineStyle& style) override { m_states.back().lineStyle = style; }
    void SetDepthPriority(int priority) override { m_states.back().depthPriority = priority; }
    void SetAlwaysVisible(bool isAlwaysVisible) override { m_states.back().isAlwaysVisible = isAlwaysVisible; }
    void UsePolylineEffect(bool use) override { m_states.back().usesPolylineEffect = use; }
    void SetHiding(JOxHiding hiding) override { m_states.back().hiding = hiding; }

protected:
    virtual const JOxViewTransform& GetSceneView() const = 0;
    void StartWith(const JOxDrawState& state) { m_states.assign(1, state); }

private:
    std::vector<JOxDrawState> m_states{1};
};
