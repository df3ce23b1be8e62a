"""The server itself: who is believed, and what becomes of connections that end badly."""
import hashlib, hmac, json, unittest

from aiohttp.test_utils import TestClient, TestServer

from game import new_server, serve


class ServeTest(unittest.IsolatedAsyncioTestCase):
    async def asyncSetUp(self):
        new_server()
        for uid in ("PANN", "PBOB"):
            serve.do("insert into sessions values(?,?)", f"of {uid}", uid)
            serve.do("insert into players(uid, name) values(?,?)", uid, uid.title())
        self.game = TestClient(TestServer(serve.answers()))
        await self.game.start_server()

    async def asyncTearDown(self): await self.game.close()

    async def ask(self, path, session, **body):
        body, (key, secret) = json.dumps(body), next(iter(serve.KEYS.items()))
        sign = hmac.new(secret, f"{key}0{body}".encode(), hashlib.sha256).hexdigest()
        headers = {"X-Quenmark-Sign": f"{sign},0,{key}", "X-Quenmark-Session-Token": session}
        return await (await self.game.post(path, data=body, headers=headers)).json()

    async def connect(self):
        link = await self.game.ws_connect("/socket")
        await link.send_bytes((serve.MAGIC ^ 7).to_bytes(2, "little") + (7).to_bytes(2, "little"))
        await link.receive()
        login = serve.number(serve.LOGIN) + serve.text(json.dumps({"session_token": "of PANN"}))
        await link.send_bytes(bytes([1, 1]) + len(login).to_bytes(2, "little") + login + b"\0\0")
        await link.receive()
        return link

    async def test_nobody_plays_for_another(self):
        for session in ("of PANN", "of nobody"):
            await self.ask("/game/infinite_level/entry/v2", session, user_id="PBOB")
        self.assertEqual([each["uid"] for each in serve.rows("select uid from endless")], ["PANN"])

    async def test_who_sends_nonsense_is_gone(self):
        for sent in ("text", b"", b"\1\2", b"\1\2\0\0", b"\1\2\xff\0\xfa"):
            link = await self.connect()
            self.assertEqual(list(serve.online), ["PANN"])
            await (link.send_str if isinstance(sent, str) else link.send_bytes)(sent)
            await link.receive()
            self.assertEqual(list(serve.online), [], sent)

    async def test_a_web_page_gives_no_orders(self):
        order = json.dumps({"sql": "delete from players"})
        self.assertEqual((await self.game.post("/control", data=order)).status, 415)
        self.assertEqual(len(serve.rows("select 1 from players")), 2)


if __name__ == "__main__": unittest.main()
