#include "rows/usage_rows.h"

#include "model/random.h"

#include <cstdio>

namespace {

struct Colleague
{
    const char* id;
    const char* address;
    double presence; // share of the working days
};
constexpr Colleague colleagues[] = {{"ADMIN", "10.20.4.10", .3},   {"ADMINISTRATOR", "10.20.4.10", .08},
                                    {"ANALYST", "10.20.4.12", .9}, {"FARHAN", "10.20.4.15", .75},
                                    {"MEERA", "10.20.4.17", .85},  {"RAJIV", "10.20.4.21", .5}};
constexpr const char* stillThere = "MEERA"; // as her row among the users says

constexpr const char* publications[] = {"The Deccan Ledger", "Bazaar Morning", "Udyog Weekly", ""};

std::string moment(Date day, int second)
{
    const std::chrono::year_month_day parts(day);
    char text[32];
    std::snprintf(text, sizeof text, "%04d-%02u-%02u %02d:%02d:%02d", int(parts.year()),
                  unsigned(parts.month()), unsigned(parts.day()), second / 3600, second / 60 % 60,
                  second % 60);
    return text;
}

} // namespace

void writeUsage(Database& database, const Span& span, std::uint64_t seed)
{
    Random random(seed, 0x5541);
    Table logins(database, "USERLOG", {"USERID", "LOGIN", "LOGOUT", "IP_ADDR"});
    Table hits(database, "REPORTSTATUS", {"PACKAGEID", "CURRDATE", "PUBNAME", "HITCOUNT"});
    for (const Date day : tradingDays(span.lastPrice - std::chrono::days(90), span.lastPrice)) {
        for (const Colleague& one : colleagues) {
            const bool isLast = day == span.lastPrice && one.id == std::string_view(stillThere);
            if (!random.chance(one.presence) && !isLast)
                continue;
            const int login = int(random.between(8.75, 10.5) * 3600),
                      work = int(random.between(.5, 8.5) * 3600);
            logins.set("USERID", one.id).set("LOGIN", moment(day, login)).set("IP_ADDR", one.address);
            if (!isLast)
                logins.set("LOGOUT", moment(day, login + work));
            logins.insert();
        }
        for (const char* publication : publications) {
            hits.set("PACKAGEID", "1")
                .set("CURRDATE", moment(day, 0))
                .set("HITCOUNT", std::to_string(1 + random.below(24)));
            if (*publication)
                hits.set("PUBNAME", publication);
            hits.insert();
        }
    }
    database.execute(
        "UPDATE USERMAS U SET LOGIN = (SELECT MAX(L.LOGIN) FROM USERLOG L WHERE L.USERID = U.USERID), "
        "LOGOUT = (SELECT MAX(L.LOGOUT) FROM USERLOG L WHERE L.USERID = U.USERID)");
}
