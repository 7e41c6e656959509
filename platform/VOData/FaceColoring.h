// What an analysis shows on faces instead of their material: colours for a value that each point has, or stripes that
// the surface seems to mirror.
#pragma once

#include "Jo/DrawTarget.h"
#include "Jo/Texture.h"
#include "VOData/BodyDisplayList.h"
#include "VOData/PrimAttr.h"

#include <map>
#include <memory>
#include <optional>
#include <vector>

// From blue over red to green, in many small steps or in a few that can be told apart.
class VOxValueScale
{
public:
    VOxValueScale(double start, double end, bool isGradient);

    static int CountBands(bool isGradient) { return isGradient ? 100 : 18; }
    static JOxColor GetBandColor(int band, bool isGradient);

    // Values up to the start are blue, those from the end on green. The start may be the greater one, or equal.
    JOxColor GetColor(double value) const;
    float GetPlace(double value) const; // 0 at the start, 1 at the end
    JOxColor GetColorAt(float place) const;
    const std::shared_ptr<const JOxTexture>& GetTexture() const { return m_texture; }

private:
    double m_start, m_end;
    bool m_isGradient;
    std::shared_ptr<const JOxTexture> m_texture;
};

// They run around the viewer and the model, far away. Where two faces meet smoothly the stripes meet, and without a
// bend where the faces bend alike.
struct VOxMirroredStripes
{
    enum EPattern : uint8_t
    {
        Level,
        Upright,
        Rings
    };

    EPattern pattern = Level;
    int count = 30;       // of dark ones, all around
    double width = 0.5;   // of a dark one, as a part of the way to the next
    double opacity = 0.9; // of the dark ones

    // Which stripe a point shows, in a view: 0.5 is the middle of the first dark one, 1.5 that of the next.
    double GetPlace(const PkGePoint3d& point, const PkGeVector3d& normal, const JOxViewTransform& view) const;
};

class VOxFaceColoring
{
public:
    // The owner keeps the meshes alive.
    VOxFaceColoring(const VOxValueScale& scale, std::shared_ptr<const void> owner);
    VOxFaceColoring(const VOxMirroredStripes& stripes, std::shared_ptr<const void> owner);

    // Of several bodies in one list: each with the number of its first face there.
    explicit VOxFaceColoring(std::map<uint32_t, std::shared_ptr<const VOxFaceColoring>> bodies)
        : m_bodies(std::move(bodies))
    {
    }

    // A face of the body, by its number. Its mesh may be finer than that with which it is drawn otherwise. For a scale
    // each of the mesh's points has a place in it.
    void AddFace(uint32_t index, const VOxBodyDLEntity::FaceMesh& mesh, std::vector<float> places = {});

    bool Draw(uint32_t face, JOxDrawTarget& target) const; // false when it has nothing for that face
    bool HasFace(uint32_t index) const { return m_faces.contains(index); }
    std::optional<JOxColor> GetColorNear(uint32_t face, const PkGePoint3d& point) const; // of a scale

private:
    struct Face
    {
        VOxBodyDLEntity::FaceMesh mesh;
        std::vector<float> places;
    };

    std::shared_ptr<const void> m_owner;
    std::shared_ptr<const JOxTexture> m_texture;
    std::optional<VOxValueScale> m_scale;
    std::unique_ptr<const VOxMirroredStripes> m_stripes; // null: the scale
    std::map<uint32_t, Face> m_faces;
    std::map<uint32_t, std::shared_ptr<const VOxFaceColoring>> m_bodies; // instead of all others
};

// Goes to the attributes of all faces of a body's list. It shows the body as it was when the colouring was made:
// whoever sets it replaces it when the body changes.
class VOxFaceColoringPrimAttr : public VOxPrimitiveAttr
{
public:
    static constexpr EType kType = EType(28); // nothing else may have it

    explicit VOxFaceColoringPrimAttr(std::shared_ptr<const VOxFaceColoring> coloring)
        : VOxPrimitiveAttr(kType, 0), coloring(std::move(coloring))
    {
    }

    const std::shared_ptr<const VOxFaceColoring> coloring;
};
