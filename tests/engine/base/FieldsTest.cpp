#include "engine/base/Json.h"
#include "engine/base/Xml.h"
#include "tests/engine/EngineTest.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

namespace {
ENUM(Fruit, Apple, Pear = 5, Plum)

struct Basket {
    std::string name = "basket";
    Fruit fruit = Fruit::Apple;
    FIELDS(name, fruit)
};

struct Market {
    int64_t opened = 0;
    float price = 0.1f;
    bool open = true;
    std::optional<std::string> owner;
    std::vector<std::string> words;
    std::vector<Basket> baskets;
    std::map<int, std::string> shelves;
    Vector2 place;
    Color sign = Color::White();
    FIELDS(opened, price, open, owner, words, baskets, shelves, place, sign)
};

struct Shifted { // its Fields() omits "second"
    int first = 1, second = 2, third = 3;
    void Fields(Archive& archive) {
        static const FieldNames names("first, third");
        archive.Each(names, first, second, third);
    }
};

class FieldsTest : public EngineTest {};
} // namespace

TEST_F(FieldsTest, OneDescriptionWritesJsonAndReadsItAndXml) {
    Market market;
    market.opened = 9007199254740993; // can't be represented as a double
    market.words = {"ripe", "sour"};
    market.baskets = {{"old", Fruit::Plum}, {}};
    market.shelves = {{7, "high"}, {-1, "low"}};
    market.place = {1, 0.5f};
    std::string json = ToJson(market, Nulls::Skip);
    EXPECT_EQ(json, R"({"opened":9007199254740993,"price":0.1,"open":true,"words":["ripe","sour"],)"
                    R"("baskets":[{"name":"old","fruit":6},{"name":"basket","fruit":0}],)"
                    R"("shelves":{"-1":"low","7":"high"},"place":{"x":1.0,"y":0.5},)"
                    R"("sign":{"r":1.0,"g":1.0,"b":1.0,"a":1.0}})");
    EXPECT_EQ(ToJson(FromJson<Market>(json), Nulls::Skip), json);
    EXPECT_THAT(ToJson(market), HasSubstr(R"("owner":null)"));

    auto element = ParseXml(R"(<Market opened="12" words="ripe sour" place="1 0.5" sign="#ff000080">
        <baskets><Basket name="old" fruit="plum"/><Basket/></baskets>
        <shelves><on key="-1">low</on></shelves></Market>)",
                            "market.xml");
    Market read;
    FromXml(*element, "market.xml", read);
    EXPECT_EQ(ToJson(read, Nulls::Skip),
              R"({"opened":12,"price":0.1,"open":true,"words":["ripe","sour"],)"
              R"("baskets":[{"name":"old","fruit":6},{"name":"basket","fruit":0}],)"
              R"("shelves":{"-1":"low"},"place":{"x":1.0,"y":0.5},)"
              R"("sign":{"r":1.0,"g":0.0,"b":0.0,"a":0.5019608}})");
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(FieldsTest, FaultsInAuthoredFilesAreNamedWithTheirPlaceAndTheRestIsRead) {
    auto element = ParseXml(
        "<Market opened='7 May' price='2'\n  colour='red'>\n<baskets>\n<Basket fruit='fish'/>"
        "</baskets>\n<stalls/>\n<shelves><on key='5'>low</on>\n<on key='top'>high</on></shelves></Market>",
        "market.xml");
    Market market;
    FromXml(*element, "market.xml", market);
    EXPECT_EQ(market.price, 2);
    EXPECT_EQ(market.baskets.size(), 1u);
    EXPECT_EQ(market.shelves, (std::map<int, std::string>{{5, "low"}}));
    EXPECT_THAT(
        log, ElementsAre("market.xml:1: expected a whole number, found '7 May'",
                         "market.xml:4: there is no 'fish' here", "market.xml:7: 'top' isn't a key here",
                         "market.xml:1: 'Market' has no 'colour'", "market.xml:5: 'Market' has no 'stalls'"));
    EXPECT_EQ(market.opened, 0);
    log.clear();
    EXPECT_FALSE(ParseXml("<a>\n<b></a>", "broken.xml"));
    EXPECT_THAT(log, ElementsAre(StartsWith("broken.xml:2: ")));
}

TEST_F(FieldsTest, AForgottenNameShiftsNoOthers) {
    EXPECT_THROW(ToJson(Shifted()), std::logic_error);
    EXPECT_THROW(FromJson<Shifted>("{\"third\": 3}"), std::logic_error);
}

TEST_F(FieldsTest, BrokenJsonAndWrongKindsAreDifferentErrors) {
    EXPECT_THROW(FromJson<Market>("{\"opened\":"), JsonSyntaxError);
    EXPECT_THROW(FromJson<Market>("{\"opened\":1e999}"), JsonSyntaxError);
    EXPECT_THROW(FromJson<JsonValue>(std::string(300000, '[') + std::string(300000, ']')), JsonSyntaxError);
    try {
        FromJson<Market>(R"({"baskets":[{"name":3}]})");
        ADD_FAILURE() << "read a number as a text";
    } catch (const JsonKindError& error) {
        EXPECT_STREQ(error.what(), "baskets.0.name: expected a text, found number");
    }
    EXPECT_THROW(FromJson<Market>(R"({"opened":9223372036854775808})"), JsonKindError);
    Market market = FromJson<Market>(R"({"price":null,"unknown":[],"opened":3})", Nulls::Skip);
    EXPECT_EQ(market.price, 0.1f);
    EXPECT_EQ(market.opened, 3);
}
