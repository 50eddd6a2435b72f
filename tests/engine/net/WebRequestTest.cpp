#include "engine/net/WebRequest.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/store/DiskSpace.h"
#include "engine/store/Files.h"
#include "tests/engine/EngineTest.h"

#include <arpa/inet.h>
#include <fstream>
#include <httplib.h>
#include <openssl/x509.h>
#include <sstream>
#include <thread>

namespace {

namespace fs = std::filesystem;

constexpr size_t Large = 3000000;

struct WebRequestTest : EngineTest {
    WebRequestTest() {
        http.Get("/good", [](auto&, auto& reply) { reply.set_content("good", "text/plain"); });
        http.Get("/unreadable", [](auto&, auto& reply) {
            reply.set_header("Content-Encoding", "gzip");
            reply.set_content("not packed at all", "text/plain");
        });
        http.Get("/large",
                 [](auto&, auto& reply) { reply.set_content(std::string(Large, 'x'), "text/plain"); });
        http.Get("/gone", [](auto&, auto& reply) {
            reply.status = 410;
            reply.set_content("It moved.", "text/plain");
        });
        http.Get("/late", [this](auto&, auto& reply) {
            WaitForRelease();
            reply.set_content("late", "text/plain");
        });
        http.Get("/broken", [](auto&, auto& reply) { // announces more data than it sends
            reply.set_content_provider(Large, "", [](size_t offset, size_t, auto& sink) {
                return offset == 0 && sink.write("some", 4);
            });
        });
        http.Get("/halting", [this](auto&, auto& reply) { // stops halfway through
            reply.set_content_provider(Large, "", [this](size_t offset, size_t, auto& sink) {
                if (offset > 0) WaitForRelease();
                return sink.write(std::string(Large / 2, 'x').data(), Large / 2);
            });
        });
        http.Post("/echo", [](auto& request, auto& reply) {
            reply.set_header("Said", request.get_header_value("Said"));
            reply.set_content(request.get_header_value("Content-Type") + " " + request.body, "text/plain");
        });
        url = "http://127.0.0.1:" + std::to_string(http.bind_to_any_port("127.0.0.1"));
        http.set_keep_alive_max_count(1);
        http.set_tcp_nodelay(true);
        Serve(http, serving);
        fs::create_directories(folder);
    }
    void TearDown() override {
        released = true;
        DiskSpace::simulatedSize = 0;
        EngineTest::TearDown();
        http.stop();
        serving.join();
        fs::remove_all(folder);
    }

    static void Serve(httplib::Server& server, std::thread& thread) {
        thread = std::thread([&] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();
    }
    void WaitForRelease() const {
        while (!released) std::this_thread::yield();
    }
    WebReply Finish(const Task<WebReply>& task) {
        while (!task.IsOver()) Frames(1);
        return task.Result();
    }
    static std::string Contents(const fs::path& file) {
        std::stringstream text;
        text << std::ifstream(file).rdbuf();
        return text.str();
    }

    httplib::Server http;
    std::string url;
    std::thread serving;
    std::atomic<bool> released = false;
    fs::path folder = fs::path(testing::TempDir()) / ("web" + std::to_string(getpid()));
};

// Accepts connections, and answers the first with something that isn't HTTP, or not at all.
struct OddServer {
    explicit OddServer(const char* words) {
        sockaddr_in address = {};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(socket, reinterpret_cast<sockaddr*>(&address), size);
        listen(socket, 1);
        getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        if (!words) return;
        answering = std::thread([this, words] {
            const int client = accept(socket, nullptr, nullptr);
            char request[1000];
            EXPECT_GT(recv(client, request, sizeof request, 0), 0);
            send(client, words, strlen(words), 0);
            close(client);
        });
    }
    ~OddServer() {
        if (answering.joinable()) answering.join();
        close(socket);
    }

    int socket = ::socket(AF_INET, SOCK_STREAM, 0);
    std::string url;
    std::thread answering;
};

TEST_F(WebRequestTest, ReportsHowItEnded) {
    const OddServer silent(nullptr), odd("Hello!\r\n\r\n");
    const std::string closed = OddServer(nullptr).url;
    const struct {
        std::string url;
        WebOutcome outcome;
        int64_t code;
        const char* error;
        double timeLimit = 30;
        int64_t maxReplySize = Large;
    } cases[] = {
        {url + "/good", WebOutcome::Success, 200, ""},
        {url + "/nowhere", WebOutcome::ProtocolError, 404, "404 Not Found"},
        {url + "/broken", WebOutcome::ConnectionError, 200, ""},
        {url + "/unreadable", WebOutcome::DataError, 200, "Unable to decode the reply"},
        {url + "/large", WebOutcome::Success, 200, ""},
        {url + "/large", WebOutcome::DataError, 200, "The reply is too large", 30, Large - 1},
        {url + "/gone", WebOutcome::ProtocolError, 410, "410 Gone", 30, 1},
        {silent.url, WebOutcome::ConnectionError, 0, "Request timeout", 0.1},
        {odd.url, WebOutcome::ConnectionError, 0, ""},
        {closed, WebOutcome::ConnectionError, 0, "Cannot connect to destination host"},
        {"http://name.invalid", WebOutcome::ConnectionError, 0, "\"http\""}, // needs encryption
        {"no address", WebOutcome::ConnectionError, 0, ""},
    };
    for (const auto& one : cases) {
        const WebReply reply =
            Finish(Send({.url = one.url, .timeLimit = one.timeLimit, .maxReplySize = one.maxReplySize}));
        EXPECT_EQ(reply.outcome, one.outcome) << one.url;
        EXPECT_EQ(reply.code, one.code) << one.url;
        EXPECT_THAT(reply.error, testing::HasSubstr(one.error)) << one.url;
        EXPECT_EQ(reply.error.empty(), one.outcome == WebOutcome::Success) << one.url;
    }
}

TEST_F(WebRequestTest, FailsWhileTheDeviceHasNoNetwork) {
    const fs::path file = folder / "video.mp4";
    double progress = 0;
    const Task<WebReply> begun =
        Send({.url = url + "/halting", .file = file, .progress = [&](double share) { progress = share; }});
    while (progress < 0.5) Frames(1);
    SimulatedDevice::I().network = NetworkKind::None;
    const Task<WebReply> other = Send({.url = url + "/good"});
    Frames(2);
    for (const auto& task : {begun, other}) {
        ASSERT_TRUE(task.IsOver());
        EXPECT_EQ(task.Result().outcome, WebOutcome::ConnectionError);
        EXPECT_EQ(task.Result().error, "No internet connection");
    }
    EXPECT_TRUE(fs::is_empty(folder));
    SimulatedDevice::I().network = NetworkKind::MobileData;
    EXPECT_EQ(Finish(Send({.url = url + "/good"})).text, "good");
}

TEST_F(WebRequestTest, AReplyThatComesInTheBackgroundCountsHoweverLongTheAppStaysThere) {
    const Task<WebReply> late = Send({.url = url + "/late", .timeLimit = 1});
    Frames(1);
    MainLoop::BackgroundEntered(true);
    Frames(90);
    released = true;
    Frames(90);
    MainLoop::BackgroundEntered(false);
    EXPECT_EQ(Finish(late).text, "late");
}

TEST_F(WebRequestTest, SeveralRunBesideTheFrames) {
    const Task<WebReply> late = Send({.url = url + "/late"});
    std::vector<Task<WebReply>> others;
    for (int i = 0; i < 5; i++) others.push_back(Send({.url = url + "/good"}));
    for (auto& other : others) EXPECT_EQ(Finish(other).text, "good");
    EXPECT_FALSE(late.IsOver());
    released = true;
    EXPECT_EQ(Finish(late).text, "late");
}

TEST_F(WebRequestTest, SendsBodiesAndHeaders) {
    const WebReply json = Finish(Send({.url = url + "/echo",
                                       .method = "POST",
                                       .headers = {{"Content-Type", "application/json"}, {"Said", "this"}},
                                       .body = "{}"}));
    EXPECT_EQ(json.text, "application/json {}");
    EXPECT_EQ(json.Header("said"), "this");
    const std::string form = FormBody({{"a b", "1&2"}, {"ä", ""}});
    EXPECT_EQ(Finish(Send({.url = url + "/echo", .method = "POST", .body = form})).text,
              "application/x-www-form-urlencoded a%20b=1%262&%C3%A4=");
}

TEST_F(WebRequestTest, DownloadReplacesItsFileOnlyWhenWhole) {
    const fs::path file = folder / "video.mp4";
    std::ofstream(file) << "old";
    const auto isUntouched = [&] {
        return Contents(file) == "old" && std::distance(fs::directory_iterator(folder), {}) == 1;
    };
    for (const std::string path : {"/broken", "/nowhere", "/late", "/large"}) {
        const double timeLimit = path == "/late" ? 0.1 : 30;
        EXPECT_NE(
            Finish(Send({.url = url + path, .timeLimit = timeLimit, .maxReplySize = Large - 1, .file = file}))
                .outcome,
            WebOutcome::Success);
        EXPECT_TRUE(isUntouched()) << path;
    }

    double progress = 0;
    const auto note = [&](double share) {
        EXPECT_GE(share, progress);
        progress = share;
    };
    CancellationSource source;
    const Task<WebReply> cancelled =
        Send({.url = url + "/halting", .file = file, .progress = note, .token = source.Token()});
    while (progress < 0.5) Frames(1);
    EXPECT_EQ(progress, 0.5);
    source.Cancel();
    progress = 0;
    const Task<WebReply> again = Send({.url = url + "/halting", .file = file, .progress = note});
    Frames(1);
    EXPECT_TRUE(cancelled.IsCancelled());
    while (progress < 0.5) Frames(1);
    EXPECT_EQ(Contents(file), "old");
    released = true;
    const WebReply reply = Finish(again);
    EXPECT_EQ(reply.outcome, WebOutcome::Success);
    EXPECT_EQ(reply.text, "");
    EXPECT_EQ(progress, 1);
    EXPECT_EQ(fs::file_size(file), Large);

    const WebReply unwritten = Finish(Send({.url = url + "/good", .file = folder / "missing" / "file"}));
    EXPECT_EQ(unwritten.outcome, WebOutcome::DataError);
    EXPECT_EQ(unwritten.code, 200);
    EXPECT_THAT(unwritten.error, testing::HasSubstr("write"));
}

TEST_F(WebRequestTest, ADownloadLeavesTheReserveOfTheDiskAlone) {
    Files::SetDataFolder(folder);
    DiskSpace::simulatedSize = DiskSpace::Reserve + int64_t(Large) - 1;
    for (const char* path : {"/large", "/good"}) {
        const WebReply reply = Finish(Send({.url = url + path, .file = folder / "file"}));
        EXPECT_EQ(reply.outcome == WebOutcome::Success, path == std::string("/good"));
        if (reply.outcome != WebOutcome::Success) { EXPECT_TRUE(fs::is_empty(folder)); }
    }
}

TEST_F(WebRequestTest, RefusesAnUnknownCertificate) {
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    X509_gmtime_adj(X509_getm_notBefore(certificate), 0);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    X509_sign(certificate, key, EVP_sha256());
    httplib::SSLServer https(certificate, key);
    const std::string address = "https://127.0.0.1:" + std::to_string(https.bind_to_any_port("127.0.0.1"));
    std::thread thread;
    Serve(https, thread);

    const WebReply reply = Finish(Send({.url = address}));
    EXPECT_EQ(reply.outcome, WebOutcome::ConnectionError);
    EXPECT_THAT(reply.error, testing::HasSubstr("Unable to complete SSL connection"));
    https.stop();
    thread.join();
    X509_free(certificate);
    EVP_PKEY_free(key);
}

} // namespace
