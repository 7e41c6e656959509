// Which of the patients of a document the user is told of.
#pragma once

#include "tqu/Hospital.h"

class ZOxHospitalAdministrator;

// In a part or an assembly those that he can see, and those that always count.
std::vector<JAxPatient> QVxGetVisiblePatients(ZOxHospitalAdministrator& administrator);
// The same, in the document or in those that it shows.
bool QVxHasVisiblePatient(ZOxHospitalAdministrator& administrator);
