#include "engine/assets/Bundle.h"
#include "engine/assets/DataAsset.h"
#include "tests/engine/ContentTest.h"

using namespace testing;

namespace {
class Shop : public DataAsset {
public:
    Asset<Shop> neighbor;
    Asset<std::string> sign;
    void Fields(Archive& archive) override { EACH_FIELD(archive, neighbor, sign); }
};
class Bakery : public Shop {};
DATA_ASSET(Shop)
DATA_ASSET(Bakery)

class ResourcesTest : public ContentTest {};
} // namespace

TEST_F(ResourcesTest, OnePathGivesOneObjectInAnySpelling) {
    EXPECT_FALSE(Resources::Load<std::string>("Data/Old Town/sign--a"));
    Write("Data/Old Town/sign--a.txt", "Bread");
    auto sign = Resources::Load<std::string>("Data/Old Town/sign--a");
    EXPECT_EQ(*sign, "Bread") << "a later call looks again";
    EXPECT_EQ(Resources::Load<std::string>("Data/Old Town/sign--a"), sign);
    Resources::Forget();
    EXPECT_EQ(*Resources::Load<std::string>("data/old town/Sign--a"), "Bread");
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(ResourcesTest, DataAssetsReferToOneAnother) {
    Write("Data/a.xml", "<Shop neighbor='Data/b'/>");
    Write("Data/b.xml", "<Bakery neighbor='Data/a'\n sign='Data/nothing'/>");
    auto a = Resources::Load<Shop>("Data/a");
    EXPECT_EQ(a->neighbor->neighbor.Get(), a.Get());
    EXPECT_TRUE(dynamic_cast<Bakery*>(a->neighbor.Get()));
    EXPECT_FALSE(Resources::Load<Bakery>("Data/a")) << "another kind";
    EXPECT_EQ(a->neighbor->name, "b");
    EXPECT_THAT(log,
                ElementsAre(AllOf(StartsWith("Data/b.xml:1: there is no "), HasSubstr("'Data/nothing'"))));
    a->neighbor->neighbor = nullptr; // breaks the reference cycle, which would leak
}

TEST_F(ResourcesTest, ABundleIsReadInPlaceOfACopiedFolderUnlessItIsDamaged) {
    const auto read = [](const char* path) {
        Resources::Forget();
        const auto text = Resources::Load<std::string>(path);
        return text ? *text : "none";
    };
    Write("Signs/Old/Bread.txt", "Bread");
    Write("Signs/Milk.txt", "Milk");
    Write("Signs/Tune.ogg", "");
    Bundle::Write(folder);
    std::filesystem::rename(folder / "Signs", folder / "Elsewhere"); // so that nothing can be read from there
    Resources::SetFolder(folder);
    EXPECT_EQ(read("Signs/Milk"), "Milk");
    EXPECT_EQ(read("signs/OLD/bread"), "Bread");
    EXPECT_EQ(read("Signs/Tea"), "none");
    EXPECT_EQ(read("Elsewhere/../Elsewhere/Milk"), "Milk") << "another file than the Bundle names";
    EXPECT_THAT(Resources::NamesIn("Signs"), ElementsAre("Milk", "Tune"));

    std::filesystem::rename(folder / "Elsewhere", folder / "Signs");
    Write("Signs/Milk.txt", "Milk from the file");
    std::fstream(folder / "Bundle", std::ios::in | std::ios::out).seekp(-2, std::ios::end) << '?';
    Resources::SetFolder(folder);
    EXPECT_EQ(read("Signs/Milk"), "Milk from the file");
    EXPECT_EQ(read("signs/old/bread"), "Bread");
    EXPECT_THAT(Resources::NamesIn("Signs"), ElementsAre("Milk", "Tune"));

    Bundle::Write(folder); // as if a build ran while the app is open
    EXPECT_EQ(read("Signs/Milk"), "Milk from the file");
    std::filesystem::remove_all(folder / "Signs");
    EXPECT_EQ(read("Signs/Milk"), "Milk from the file");
}
