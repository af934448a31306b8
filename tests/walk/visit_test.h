#pragma once

#include "tests/walk/customer_test.h"

enum class Trouble { None, Failing, Late };

struct Visit {
    const char* name;
    const char* language;
    Trouble trouble;
};

inline const Visit visits[] = {{"Plain", "en-GB", Trouble::None},
                               {"EveryThirdReplyFails", "en-GB", Trouble::Failing},
                               {"EveryThirdReplyIsLate", "en-GB", Trouble::Late},
                               {"InArabic", "ar-AR", Trouble::None}};

// A long walk, which is taken once for each of the `visits`.
class VisitTest : public CustomerTest, public testing::WithParamInterface<Visit> {
protected:
    static constexpr double lateness = 2;

    static bool isMirrored() { return GetParam().language == QString("ar-AR"); }

    // Nothing keeps the customer waiting, and no key stands in place of its text.
    void look(const QString& place) {
        SCOPED_TRACE(qPrintable(place));
        static const QRegularExpression key("[A-Z]{2,}\\.[A-Z]{2,}|^(en|ar)\\S*-[A-Z]{3,}");
        EXPECT_EQ(app.texts().filter(key), QStringList());
        for (const char* waiting : {"PageLoading", "ProgressOverlay"}) EXPECT_FALSE(app.find(waiting)) << waiting;
        app.keepPicture(QString("walk-%1-%2").arg(GetParam().name, place));
    }
};
