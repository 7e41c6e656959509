// Geometry of the edited part by a point that lies on it.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "ky/WorkReference.h"

class Application;
class Words;

PkGePoint3d ReadPoint3(Words& words);
KYxWorkReference FindGeometry(const Application& application, const PkGePoint3d& point, VYxENTITY::Kind kind);
