// The common base of paths through a hierarchy: scene paths, browser paths and paths of model objects.
#pragma once

class JAxHierPath
{
public:
    virtual ~JAxHierPath() = default;

    virtual bool IsValid() const = 0; // not empty, and everything on it still exists

protected:
    JAxHierPath() = default;
    JAxHierPath(const JAxHierPath&) = default;
    JAxHierPath& operator=(const JAxHierPath&) = default;
};
