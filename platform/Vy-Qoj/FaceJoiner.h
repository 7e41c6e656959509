// Makes one of neighbouring faces on one round surface. Only the sources of this folder include this file.
#pragma once

#include <TopTools_DataMapOfShapeShape.hxx>
#include <TopoDS_Shape.hxx>

// The kernel's own way never comes to an end with some of them. This one goes over each edge once, and leaves what it
// can't join as it is. The shape's edges learn where they run on the new surfaces, so it had better be a copy.
class VYxFaceJoiner
{
public:
    explicit VYxFaceJoiner(const TopoDS_Shape& shape);

    static bool IsRound(const TopoDS_Shape& face); // of those that it joins

    const TopoDS_Shape& GetShape() const { return m_shape; }
    TopoDS_Shape Follow(const TopoDS_Shape& face) const; // what it is now, or has become a part of

private:
    void JoinFacesOf(const TopoDS_Shape& shell);
    TopoDS_Shape Rebuild(const TopoDS_Shape& shape) const;

    TopoDS_Shape m_shape;
    TopTools_DataMapOfShapeShape m_joined;
};
