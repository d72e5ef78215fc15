#pragma once

#include <QString>

#include <functional>
#include <vector>

// A button of the wizard, and the window that it opens once the operator's right is checked.
struct WizardStep {
    QString caption;
    std::function<void()> open;
};

std::vector<WizardStep> SetupSteps(); // each needs only those before it
std::vector<WizardStep> StationSteps();
